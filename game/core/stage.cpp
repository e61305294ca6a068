#include "game/core/stage.h"

#include "engine/scene/app.h"

Node& Stage::Layer(std::string name) {
  Node& layer = App::Current().Root().Add<Node>(std::move(name));
  layer.Rules.Children = Flow::Stack;
  return layer;
}

Stage::Stage()
    : Background(Layer("Background")),
      Screens(Layer("Screens")),
      Header(Layer("Header")),
      Popups(Layer("Popups")),
      Guide(Layer("Guide")),
      Effects(Layer("Effects")),
      Loading(Layer("Loading")),
      Alerts(Layer("Alerts")),
      Touches(Layer("Touches")) {}
