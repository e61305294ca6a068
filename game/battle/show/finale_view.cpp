#include "game/battle/show/finale_view.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/format.h"
#include "engine/draw/painter.h"
#include "engine/scene/app.h"
#include "game/art/palette.h"
#include "game/assets/sound_manager.h"
#include "game/core/display_texts.h"
#include "game/master/card_rows.h"
#include "game/master/queries.h"
#include "game/master/title_rows.h"

namespace {

constexpr float Edge = 7.5f;     // nearer to the walls the landscape would end within the picture
constexpr float Cut = 40;        // when the colours return and the picture is cut, in steps on the screen
constexpr float Slope = -15.2f;  // degrees, of the cut
constexpr float Middle = 375;  // where it passes: between both fighters, which stand at the same height in every window
constexpr Color Inked = Color::Hex(0x4C3C62), Spent = Color::Hex(0xB4B4CC), Black = Color::Hex(0x1C1034);
constexpr Color Gold = Color::Hex(0xFFC23A), White = Color::Hex(0xFFFFFF), Beam = Color::Hex(0xFFF0C0);

bool Stands(const Battle& battle, int side) { return HpOf(battle, side) > 0; }

// The first `letters` characters of the text.
std::string First(const std::string& text, int letters) {
  std::string first;
  for (const std::string_view letter : LettersOf(text)) {
    if (letters-- > 0) first += letter;
  }
  return first;
}

std::string WordsOf(const CharacterParameters& who) {
  const CharacterSeriesAppearanceModel* look = CharacterSeriesAppearanceMap.Find(who.AppearanceId);
  return look ? SentenceByLine(CommentOf(*look, who.Rarity)) : "";
}

}  // namespace

void FinaleView::Hear(const Event& event) {
  if (event.What == Event::Fight) _isTimeUp = false;
  if (event.What == Event::TimeUp) _isTimeUp = true;
  if (event.Side != 0) return;
  if (event.What == Event::Guarded) ++_guards;
  if (event.What == Event::GuardBroken) ++_broken;
  if (event.What == Event::Boosted) ++_boosts;
  if (event.What == Event::Struck) ++_struck;
}

// The advice that would have helped most. Against much stronger cards that is training.
std::string FinaleView::Hint(bool isFarBelow) const {
  constexpr int guard = 1, strong = 2, combo = 3, gauge = 5, team = 8, training = 31;
  const int tip = _isWatched              ? team
                  : isFarBelow            ? training
                  : _broken > 1           ? strong
                  : _guards * 4 < _struck ? guard
                  : _boosts == 0          ? gauge
                                          : combo;
  for (const TipsModel& row : TipsMasters) {
    if (row.TipsId == tip) return row.TipsDetail;
  }
  return "";
}

void FinaleView::Update(const Battle& battle, float part, ArenaView& arena) {
  const bool concludes = battle.State == BattleState::Conclusion || battle.State == BattleState::End;
  const Moment moment = battle.State == BattleState::Finish            ? Moment::Blow
                        : !concludes                                   ? Moment::None
                        : battle.Results[0] == BattleResultStatus::Win ? Moment::Victory
                                                                       : Moment::Defeat;
  if (moment != _moment) Begin(moment, battle, arena);
  if (_moment == Moment::None) return;
  const float waited = float(battle.Waited) + part;
  _time.To(_moment == Moment::Blow ? waited / FinishTempo : waited);
  if (_moment == Moment::Victory) return DirectVictory(arena);
  if (_moment == Moment::Defeat) return DirectDefeat(arena);
  _time.Now() < Cut ? DirectInk(arena) : DirectCut(arena);
}

void FinaleView::Begin(Moment moment, const Battle& battle, ArenaView& arena) {
  const Moment last = std::exchange(_moment, moment);
  if (last == Moment::Defeat) arena.Clear();                                  // after a continue
  if (moment == Moment::None) arena.Camera().Settle(arena.X(0), arena.X(1));  // and both are seen at once
  if (moment == Moment::None && last == Moment::Blow) arena.Flash(0.8f);      // where the fight has them
  _time.Start();
  Show(moment != Moment::None);
  speech.Hide(), advice.Hide();
  arena.Stage().Ink(false);
  arena.Camera().LetGo();
  for (const int side : {0, 1}) arena.Stand(side, {}), arena.Fighter(side).LetGo();
  arena.Fighter(1).Mirrored = moment != Moment::Victory;  // then it lies with its head inwards, all of it in sight
  _says.clear(), reason.Set("");
  if (moment == Moment::None && !IsMatch(battle.Start->Rules))  // the opponent is as it was
    for (const int side : {0, 1}) arena.Fighter(side).SetBoost(battle.Fighters[std::size_t(side)].Bursting);
  if (moment == Moment::None) return;
  arena.Clear();
  for (const int side : {0, 1}) arena.Fighter(side).PutOut();  // their fire would hide the winner
  arena.Stage().PutOut();
  _winner = moment == Moment::Blow ? Stands(battle, 0) ? 0 : 1 : moment == Moment::Defeat;
  _bothFall = moment == Moment::Blow && !Stands(battle, _winner);
  const bool isReplaced = _winner == 1 && !_bothFall && HasReplacement(battle);
  _isLast = IsMatch(battle.Start->Rules) ? IsFinalRound(battle) : !isReplaced;
  _attribute = arena.Fighter(_winner).Attribute();
  _place = std::clamp(arena.X(1 - _winner), -Edge, Edge);
  _rift = App::Get<Pictures>().Load(Format("effect/rift/{0}", _attribute));
  const CharacterParameters& mine = arena.Look(battle, 0).Who;
  const char* blow = _bothFall ? "相打ち！" : isReplaced ? "ダウン！" : "決着！";
  _says = moment == Moment::Blow ? blow : moment == Moment::Victory ? "勝利！" : "敗北";
  _word = PaperWord(_says, moment == Moment::Defeat ? "grey" : "gold", 1.06f);
  if (moment == Moment::Blow) return;
  const bool isFarBelow = !IsMatch(battle.Start->Rules) && arena.Look(battle, 1).Who.Level * 2 > mine.Level * 3;
  _remark = _isHushed ? "" : moment == Moment::Victory ? InLines(WordsOf(mine), 15) : InLines(Hint(isFarBelow), 20);
  reason.Set(_isTimeUp ? "時間切れ" : "");
  speaker.Set(mine.Name);
  attribute.Load(Format("attribute/{0}", int(mine.Attribute)));
  arena.Fighter(0).Pose(moment == Moment::Victory ? "win" : "sits");
  if (moment == Moment::Victory) arena.Fighter(1).Pose("down");
}

// The finishing blow in black on paper: the winner has run past the loser, who floats.
void FinaleView::DirectInk(ArenaView& arena) {
  BattleFighter &winner = arena.Fighter(_winner), &loser = arena.Fighter(1 - _winner);
  const float way = winner.Facing(), step = _time.Now();
  if (_time.Passes(0)) {
    if (_isLast) App::Get<SoundManager>().StopBgm();
    App::Get<SoundManager>().PlayNote("taiko", "D2");
    arena.Flash(1);
    arena.Stage().Ink(true);
    arena.Camera().Hold({.X = _place + way * 1.4f, .Zoom = 1.16f, .Tilt = -4 * way});
    winner.Pose(_bothFall ? "float" : "past"), loser.Pose("float");
    winner.ToFront();
  }
  arena.Stand(_winner, Footing{{_place * 100 + way * (-260 + 560 * _time.Arrives(0, 3)), 0}});
  arena.Stand(1 - _winner, Footing{{_place * 100 - way * 10, 0}});
  loser.Bearing.Lift = 120 + step * 0.8f, loser.Bearing.Turn = 30 + step * 0.1f;
  for (BattleFighter* who : {&winner, &loser}) who->Bearing.Tint = Inked, who->Bearing.Rim = White;
  struct CutLine {
    float Step, X, Y, Turn, Size;
  };
  for (const CutLine& line :
       {CutLine{3, 60, -270, -7.5f, 1.5f}, {9, 10, -280, 31, 0.56f}, {15, -60, -290, -72, 0.44f}}) {
    if (!_time.Passes(line.Step)) continue;
    arena.Effects().Play({.Picture = arena.Effects().Load(Format("effect/cut/{0}", _attribute)),
                          .At = {_place * 100 + way * line.X, line.Y},
                          .Life = Steps((Cut - line.Step) * FinishTempo),
                          .From = 0.1f * line.Size,
                          .To = line.Size,
                          .Pops = Steps(3 * FinishTempo),
                          .Leaves = 0.01f,
                          .Turn = line.Turn,
                          .IsMirrored = way < 0,
                          .Place = line.Step < 4 ? EffectPlace::Behind : EffectPlace::Front});
    arena.Camera().Shake(10, 5);
  }
}

// The picture is cut along the blade; the word stands in the cut.
void FinaleView::DirectCut(ArenaView& arena) {
  BattleFighter &winner = arena.Fighter(_winner), &loser = arena.Fighter(1 - _winner);
  const float way = winner.Facing(), drift = _time.Now() - Cut;
  if (_time.Passes(Cut)) {
    arena.Flash(0.8f);
    arena.Stage().Ink(false);
    arena.Stage().Cheer(1), arena.Stage().Shock(_place, 20);
    arena.Camera().Hold({.X = _place, .Zoom = 1.06f});
    arena.Camera().Shake(20, 8);
    loser.Pose("limp");
    if (_bothFall) winner.Pose("limp");
  }
  arena.Stand(_winner, Footing{{_place * 100 + way * (350 + drift * 0.4f), 104}, 0.9f});
  arena.Stand(1 - _winner, Footing{{_place * 100 - way * (380 + drift * 0.5f), -40}, 0.84f});
  loser.Bearing.Lift = 330 - drift * 0.5f, loser.Bearing.Turn = 22;
  loser.Bearing.Tint = Mix(White, Spent, _time.Share(Cut, Cut + 30));
}

void FinaleView::DirectVictory(ArenaView& arena) {
  BattleFighter &winner = arena.Fighter(0), &loser = arena.Fighter(1);
  const float center = _place * 100, grown = _time.Arrives(0, 10);
  if (_time.Passes(0)) {
    arena.Flash(0.7f);
    arena.Camera().Hold({.X = _place, .Zoom = 1.06f});
    arena.Effects().PlayConfetti(center - 700, center + 700, 90);
    const PicturePtr glory = arena.Effects().Load(Format("arena/glory/{0}", winner.Appearance()));
    arena.Effects().Play({.Picture = glory,
                          .At = {center + 250, -250},
                          .Life = 30,
                          .From = 1,
                          .To = 2.4f,
                          .Pops = 0.3f,
                          .Leaves = 0.02f,
                          .Spin = 6,
                          .Place = EffectPlace::Backdrop});
  }
  arena.Stage().Cheer(1);
  arena.Stand(0, Footing{{center + 278, 40 + 122 * grown}, 1 + 0.56f * grown});
  arena.Stand(1, Footing{{center + 520, -16}, 0.6f});
  loser.Bearing.Tint = Spent;
  loser.Bearing.Lift = loser.Bearing.Turn = 0;
  winner.ToFront();
  speech.Show(_time.Now() > 12 && !_remark.empty());
  words.Set(First(_remark, int(_time.Now() - 14)));
}

// The stage goes dark except for one beam, in which the player's fighter sits down. A hint appears.
void FinaleView::DirectDefeat(ArenaView& arena) {
  const float center = _place * 100;
  if (_time.Passes(0)) arena.Camera().Hold({.X = _place, .Zoom = 1.1f}, 8);
  arena.Stage().Dim(1);
  arena.Stand(0, Footing{{center + 250, 20}, 1.2f});
  arena.Fighter(0).Bearing = {};
  arena.Fighter(1).Bearing.Alpha = 0;
  if (_time.Passes(4)) {
    arena.Effects().Play({.Picture = arena.Effects().Load("arena/beam"),
                          .At = {center + 250, -290},
                          .Life = 60,
                          .From = 1.05f,
                          .To = 1.05f,
                          .Leaves = 0.01f,
                          .IsLight = true,
                          .Place = EffectPlace::Behind,
                          .Tint = Beam.Fade(0.6f)});
  }
  advice.Show(_time.Now() > 14 && !_remark.empty());
  hint.Set(_remark);
}

void FinaleView::DrawBlow(Painter& painter) {
  const float w = Box().W, h = Box().H;
  if (_time.Now() < Cut) {
    const float bar = 46 * _time.Share(0, 3);
    for (const float y : {0.0f, h - bar}) painter.Fill({0, y, w, bar}, Black);
    for (const float y : {bar, h - bar - 3}) painter.Fill({0, y, w, 3}, Gold);
    return;
  }
  const float way = _winner == 0 ? 1.0f : -1.0f, open = _time.Arrives(Cut, Cut + 5), leaves = _time.Share(84, 90);
  const float wide = std::max(1.0f, w / 1334);  // it reaches both edges
  painter.Push(Matrix::Move(w / 2, Middle) * Matrix::Turn(Slope * way) *
               Matrix::Scale(way * wide, open * (1 - leaves)));
  if (_rift) painter.Draw(*_rift, {-900, -130, 1800, 260});
  painter.Pop();
  const float in = _time.Share(Cut + 2, Cut + 7);
  painter.Push({}, std::min(1.0f, in * 2) * (1 - leaves));
  _word.Draw(painter, {w / 2 - 20, Middle}, 200 * (2.6f - 1.6f * in), Slope * way);
  painter.Pop();
}

void FinaleView::Draw(Painter& painter) {
  if (_moment == Moment::Blow) return DrawBlow(painter);
  const bool won = _moment == Moment::Victory;
  _word.Draw(painter, {Box().W / 2 - 337, 222}, won ? 204 : 170, won ? -4 : 0, [this](std::size_t letter) {
    const float in = _time.Share(4 + 3 * float(letter), 8 + 3 * float(letter));
    return in <= 0 ? 0 : 2.2f - 1.2f * in;
  });
}
