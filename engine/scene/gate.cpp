#include "engine/scene/gate.h"

#include <utility>

#include "engine/scene/app.h"

bool Gate::IsOpen() const { return _blocks.empty() || Rests(*_blocks.rbegin()); }

InputBlock::InputBlock() : _gate(&App::Get<Gate>()), _number(_gate->Next()) { _gate->_blocks.insert(_number); }
InputBlock::InputBlock(InputBlock&& other) noexcept
    : _gate(std::exchange(other._gate, nullptr)), _number(other._number) {}
InputBlock::~InputBlock() {
  if (_gate) _gate->_blocks.erase(_number);
}

InputFront::InputFront() : _gate(&App::Get<Gate>()), _number(_gate->Next()) { _gate->_fronts.insert(_number); }
InputFront::~InputFront() { _gate->_fronts.erase(_number); }
