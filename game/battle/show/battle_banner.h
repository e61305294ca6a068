// Large words over the fight: はじめ！, 交代！, 時間切れ. New words replace the old ones.
#pragma once
#include "engine/ui/text.h"
#include "game/battle/fight/battle.h"
#include "game/battle/show/paper_word.h"

class BattleBanner : public Node {
  PARTS(Text, small)

 public:
  void Say(const std::string& text, std::string second = "", const std::string& colors = "gold", float size = 116,
           Point from = {0, -10},  // the middle of the screen
           float rests = 15);      // steps until it leaves
  void Know(const std::string& text, const std::string& colors = "gold") { _known.emplace_back(text, colors); }
  std::string Reads() const override { return IsShown() ? _text : ""; }

 protected:
  void Frame(float seconds) override;
  void Draw(Painter& painter) override;

 private:
  std::string _text;
  PaperWord _word;
  std::vector<PaperWord> _known;  // loaded before they are needed
  float _size = 0, _steps = 0, _rests = 15;
  Point _from;
};

// The word for a round, ROUND or WAVE, by the rules of the battle.
inline std::string_view RoundWord(const Battle& battle) { return battle.Start->Rules.Pairs ? "ROUND" : "WAVE"; }

// The board with a round's name, which drops in on ropes.
class RoundSign : public Node {
  PARTS(Node, board)
  PARTS(Text, words)

 public:
  void Drop(std::string text, float rests = 24);  // steps

 protected:
  void Frame(float seconds) override;

 private:
  float _steps = 0, _rests = 24;
};
