// The few calls to the OpenGL below SDL's renderer. They save work and memory; the picture is the same without them.
// Only for engine/draw/*.cpp.
#pragma once
#include <SDL.h>

// Whether no graphics chip does the drawing.
bool IsSoftware();
// Keeps the colours of a new texture in the order that pictures have.
void KeepOrder(SDL_Texture* texture, int width, int height);
// Before a texture goes.
void TakeFromFrameBuffer(SDL_Renderer* renderer, SDL_Texture* texture);
// What follows is filled apart from what went before, where the processor fills it.
void FillApart(SDL_Renderer* renderer);
