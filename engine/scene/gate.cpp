#include "engine/scene/gate.h"

#include <algorithm>
#include <utility>

#include "engine/scene/app.h"

bool Gate::IsOpen() const {
  return std::ranges::all_of(_blocks, [this](int guard) { return Rests(guard); });
}

InputBlock::InputBlock() : _gate(&App::Get<Gate>()), _number(_gate->Next()) { _gate->_blocks.insert(_number); }
InputBlock::InputBlock(InputBlock&& other) noexcept
    : _gate(std::exchange(other._gate, nullptr)), _number(other._number) {}
InputBlock::~InputBlock() {
  if (_gate) _gate->_blocks.erase(_number);
}

InputFront::InputFront() : _gate(&App::Get<Gate>()), _number(_gate->Next()) { _gate->_fronts.insert(_number); }
InputFront::~InputFront() { _gate->_fronts.erase(_number); }

InputQuestion::InputQuestion() : _gate(&App::Get<Gate>()), _number(_gate->Next()) { _gate->_questions.insert(_number); }
InputQuestion::~InputQuestion() { _gate->_questions.erase(_number); }
