// Sheets, buttons, gauges and frames in the game's paper style. (x, y) is the upper left corner.
#pragma once
#include "game/art/pen.h"

namespace Colors {
inline constexpr Color Night0 = Rgb(0x0B1230), Night1 = Rgb(0x16204D), Night2 = Rgb(0x243474), Night3 = Rgb(0x3F5CC0);
inline constexpr Color Paper0 = Rgb(0xFFFDF6), Paper1 = Rgb(0xF6EDDA), Paper2 = Rgb(0xE4D6BA);
inline constexpr Color Text = Rgb(0x2A2450);
inline constexpr Color Gold = Rgb(0xFFC23A), Red = Rgb(0xEE4A34);
}  // namespace Colors

enum class ButtonKind { Primary, Secondary, Danger, Selected };

void DrawPaper(Pen& pen, float w, float h, float radius = 16);                      // for text
void DrawDark(Pen& pen, float w, float h, float radius = 14, float alpha = 0.78f);  // to lie over pictures
void DrawWindow(Pen& pen, float w, float h);                                        // with its head, 64 high
void DrawCloseMark(Pen& pen, float x, float y);
void DrawButton(Pen& pen, float w, float h, ButtonKind kind);  // without a label
void DrawTab(Pen& pen, float w, float h, bool on);
void DrawBadge(Pen& pen, float w, float h);  // a red pill
void DrawGaugeTrack(Pen& pen, float w, float h);
void DrawGaugeFill(Pen& pen, float w, float h, Color light, Color dark);
void DrawRow(Pen& pen, float w, float h, bool ready);
void DrawItemFrame(Pen& pen, float w, bool gold);
void DrawToggle(Pen& pen, bool on);  // 76 x 38
void DrawChoice(Pen& pen, float w, float h, bool on);
void DrawField(Pen& pen, float w, float h);
void DrawNotice(Pen& pen, float w, float h);
void DrawPill(Pen& pen, float w, float h);
void DrawPlus(Pen& pen, float x, float y, float radius);
// 2: ready, 1: in use, 0: spent. `glow` is the radius of the light, as a multiple of the lamp's.
void DrawLamp(Pen& pen, float x, float y, float radius, int state, float glow = 2.3f);
