#include "engine/scene/input_guards.h"

#include <algorithm>
#include <utility>

#include "engine/scene/app.h"

bool InputGuards::IsOpen() const {
  return std::ranges::all_of(_blocks, [this](int guard) { return Rests(guard); });
}

InputBlock::InputBlock() : _guards(&App::Get<InputGuards>()), _number(_guards->Next()) {
  _guards->_blocks.insert(_number);
}
InputBlock::InputBlock(InputBlock&& other) noexcept
    : _guards(std::exchange(other._guards, nullptr)), _number(other._number) {}
InputBlock::~InputBlock() {
  if (_guards) _guards->_blocks.erase(_number);
}

ModalInput::ModalInput() : _guards(&App::Get<InputGuards>()), _number(_guards->Next()) {
  _guards->_modals.insert(_number);
}
ModalInput::~ModalInput() { _guards->_modals.erase(_number); }

InputQuestion::InputQuestion() : _guards(&App::Get<InputGuards>()), _number(_guards->Next()) {
  _guards->_questions.insert(_number);
}
InputQuestion::~InputQuestion() { _guards->_questions.erase(_number); }
