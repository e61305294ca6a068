// The few direct calls to OpenGL, below SDL's renderer. They save work and memory; the picture is the same without
// them. Include this only in engine/draw/*.cpp.
#pragma once
#include <SDL.h>

// Whether the processor draws, because there is no graphics chip.
bool IsSoftware();
// Gives a new texture the colour order of our pictures.
void KeepOrder(SDL_Texture* texture, int width, int height);
// Releases the texture's memory. Call it before SDL_DestroyTexture.
void TakeFromFrameBuffer(SDL_Renderer* renderer, SDL_Texture* texture);
// Makes the renderer draw what was sent so far separately from what follows. Only needed without a graphics chip.
void FinishDrawing(SDL_Renderer* renderer);
