#include "engine/draw/window.h"
#include "engine/scene/layout.h"
#include "engine/scene/node.h"
std::unique_ptr<Window> Window::Open(Kind, const std::string&, const PictureSource&, int, int) { return nullptr; }
std::unique_ptr<Pictures> MeasureOnly(const PictureSource&) { return nullptr; }
