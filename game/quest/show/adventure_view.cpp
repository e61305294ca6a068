#include "game/quest/show/adventure_view.h"

#include <algorithm>

#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/draw/painter.h"
#include "engine/scene/app.h"
#include "engine/scene/keyboard.h"
#include "game/art/pen.h"
#include "game/assets/sound_manager.h"
#include "game/battle/battle_screen.h"
#include "game/core/collections.h"
#include "game/core/handover.h"
#include "game/core/preference.h"
#include "game/core/scene_names.h"
#include "game/core/upward.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/screen_facts.h"
#include "game/master/card_rows.h"
#include "game/master/quest_rows.h"
#include "game/player/user_manager.h"
#include "game/quest/quest_screens.h"

namespace {

constexpr float LetterSeconds[] = {0.06f, 0.03f, 0.012f};  // slow, normal, quick, as the player has set it
constexpr float AutoRestSeconds = 1.2f, AutoLetterSeconds = 0.04f;
constexpr float WingWidth = 150, WingSeconds = 0.5f, WalkSeconds = 0.45f, FarAway = 640;
constexpr Color Dusk = Color::Hex(0x8F87B8), Day = Color::Hex(0xFFFFFF);
constexpr float Places[] = {-352, 0, 362};  // left, middle and right, from the middle of the stage

const Preference<int> TurnsByItself("AdvAuto", ForgetAtStart);  // kept for the next scenes

// Such as "星影祭の大行列 6話".
std::string StoryOf(int episodeId) {
  const QuestEpModel* episode = QuestEpisodeMap.Find(episodeId);
  const QuestStoryModel* story = episode ? QuestStoryMap.Find(episode->QuestStoryId) : nullptr;
  if (!story) return "";
  const QuestSeriesModel& series = QuestSeriesMap.OrFirst(story->QuestSeriesId);
  return Format("{0} {1}話", series.QuestSeriesName, story->StoryNum);
}

const CharacterModel* CharacterNamed(const std::string& shortName) {
  return FindBy(CharacterMap, &CharacterModel::CharacterShortName, shortName);
}

// The character's first appearance.
int LookOf(const CharacterModel& character) {
  for (const CharacterSeriesAppearanceModel& look : CharacterSeriesAppearanceMap) {
    if (CharacterSeriesMap.OrFirst(look.CharacterSeriesId).CharacterId == character.CharacterId)
      return look.CharacterAppearanceId;
  }
  return 0;
}

}  // namespace

Task<> PlayAdv(int episodeId, QuestEnums::AdvType type) {
  const QuestAdvModel* scene = QuestAdvMap.Find(episodeId, type);
  if (!scene || scene->StoryTitlePath.empty()) {
    Log::Info("There is no scene {1} for episode {0}.", episodeId, int(type));
    co_return;
  }
  // Over a fight the scene is a layer; elsewhere it is a screen of its own.
  const auto& stage = FrontScene() == SceneNames::InGame ? SceneNames::InGameAdv : SceneNames::Adventure;
  co_await StayIn(stage({.File = scene->StoryTitlePath, .Story = StoryOf(episodeId)}));
}

// ---- StageDoll

void StageDoll::Stand(Wing wing) {
  At = wing;
  Mirrored = wing == Right;
  Set("align", "bottom");
  Set("at", Format("{0} {1}", Places[wing], 8));
}

Task<> StageDoll::Walk(Wing from, float toOffset, float seconds) {
  const float start = Motion.Offset.X, side = from == Left ? -1.0f : 1.0f;
  const float begin = toOffset == 0 && start == 0 ? side * FarAway : start, end = side * toOffset;
  Play("step");
  co_await Tween(seconds, Ease::OutCubic, [this, begin, end](float t) { Motion.Offset.X = begin + (end - begin) * t; });
  if (Reads() == "step") Play("wait");  // unless another move was started meanwhile
}

void StageDoll::Speak(bool on) { _turning = Turn(on ? 1 : 0); }

Task<> StageDoll::Turn(float light) {
  const float from = _light;
  Motion.Pivot = {0.5f, 1};
  co_await Tween(0.2f, Ease::OutCubic, [this, from, light](float t) {
    _light = from + (light - from) * t;
    Light = Mix(Dusk, Day, _light);
    const float size = 1 + 0.05f * _light;
    Motion.Scale = {size, size};
  });
}

// ---- AdventureView

Task<> AdventureView::Initialize() {
  autoButton.OnClick([this] {
    _isAuto = !_isAuto;
    TurnsByItself.Set(_isAuto);
    UpdateAutoButton();
  });
  _isAuto = TurnsByItself.Get();
  skipButton.OnClick([this] { End(); });
  App::Get<Keyboard>().Enter.Listen(this, [this] {
    if (!App::Get<PopupManager>().IsPopupOpened()) GoOn();
  });
  UpdateAutoButton();
  scroll.Hide();
  const SceneToTell& scene = Given(SceneNames::Adventure);
  story.Set(scene.Story);
  try {
    const auto text = ReadFile(App::Current().Options().Content / "scenes" / (scene.File + ".txt"));
    if (text) _cues = ReadScene(*text, scene.File);
    if (!text) Log::Error("There is no scene {0}.", scene.File);
  } catch (const SceneFault& fault) {
    Log::Error("{0}", fault.what());
  }
  // Loads the first landscape before the curtain opens.
  for (const SceneCue& cue : _cues) {
    if (cue.What != SceneCue::Place) continue;
    landscape.Load(cue.Text);
    break;
  }
  co_return;
}

Task<> AdventureView::Play() {
  App::Get<SoundManager>().PlaySe(SeType::ADV_TITLE);
  co_await PartWings(true);
  for (std::size_t i = 0; i < _cues.size(); ++i) co_await Do(_cues[i]);
  scroll.Hide();
  co_await PartWings(false);
  End();
}

Task<> AdventureView::PartWings(bool open) {
  constexpr float closed = 4.8f;
  co_await Tween(WingSeconds, open ? Ease::OutCubic : Ease::InQuad, [this, open](float t) {
    const float width = open ? closed + (1 - closed) * t : 1 + (closed - 1) * t;
    leftWing.Motion.Pivot = {0, 0.5f};
    leftWing.Motion.Scale = {width, 1};
    rightWing.Motion.Pivot = {1, 0.5f};
    rightWing.Motion.Scale = {-width, 1};
    // Mirrored at its left edge, the right wing has to move back by its width.
    rightWing.Motion.Offset.X = -WingWidth * width;
  });
}

StageDoll* AdventureView::Find(const std::string& name) {
  for (const auto& one : _people) {
    if (one && one->Name == name) return one.Get();
  }
  return nullptr;
}

Task<> AdventureView::Do(SceneCue cue) {
  auto& sound = App::Get<SoundManager>();
  StageDoll* doll = Find(cue.Who);
  switch (cue.What) {
    case SceneCue::Title:
      title.Set(cue.Text);
      break;
    case SceneCue::Place:
      if (cue.Text != landscape.Address()) co_await TurnSky(cue.Text);
      break;
    case SceneCue::Lamps:
      LightLamps(cue.Number);
      break;
    case SceneCue::Music:
      if (cue.Text == "off")
        sound.StopBgm();
      else
        sound.PlayBgm(cue.Text);
      break;
    case SceneCue::Sound:
      sound.PlayCue(cue.Text);
      break;
    case SceneCue::Enter:
      Enter(cue);
      break;
    case SceneCue::Leave:
      if (doll) Run(Leave(doll));
      break;
    case SceneCue::Move:
      if (doll) doll->Strike(cue.Text);
      break;
    case SceneCue::Face:
      if (doll) doll->Face(cue.Look);
      break;
    case SceneCue::Pause:
      scroll.Hide();
      _isRead = false;
      co_await Until(
          [this, end = App::Current().Now() + cue.Seconds] { return _isRead || App::Current().Now() >= end; });
      _isRead = true;
      break;
    case SceneCue::Say:
      co_await Say(cue);
      break;
  }
}

Task<> AdventureView::Say(SceneCue cue) {
  StageDoll* doll = Find(cue.Who);
  for (const auto& one : _people) {
    if (one) one->Speak(one.Get() == doll);
  }
  if (doll && !cue.Look.empty()) doll->Face(cue.Look);
  const CharacterModel* character = CharacterNamed(cue.Who);
  speaker.Set(doll ? doll->FullName : character ? character->CharacterName : cue.Who);
  ribbon.Load(Format("stage/name/{0}", doll ? doll->Attribute : 60));

  const std::string name = App::Get<UserManager>().GetUser().UserName(), you = name.empty() ? "あなた" : name;
  const std::vector<std::string> lines = Split(Replace(cue.Text, "{you}", you), '\n');
  firstLine.Set(lines.empty() ? "" : lines[0]);
  secondLine.Set(lines.size() > 1 ? lines[1] : "");
  _length = secondLine.Begin(firstLine.Begin(0));
  if (!scroll.IsShown()) co_await ShowWhole(scroll, false);
  _typed = _rested = 0;
  _isRead = false;
  co_await Until([this] { return _isRead; });
}

void AdventureView::Frame(float seconds) {
  if (!scroll.IsShown() || _isRead || App::Get<PopupManager>().IsPopupOpened()) return;
  const bool isComplete = _typed >= float(_length);
  const int speed = std::clamp(App::Get<UserManager>().Config().AdvTextSpeed, 0, 2);
  _typed = std::min(_typed + seconds / LetterSeconds[speed], float(_length));
  firstLine.Reveal(_typed);
  secondLine.Reveal(_typed);
  mark.Show(isComplete);
  if (!isComplete) return;
  _rested += seconds;
  mark.Motion.Offset.Y = 4 * std::sin(_rested * 5);
  if (_isAuto && _rested > AutoRestSeconds + AutoLetterSeconds * float(_length)) _isRead = true;
}

// The first tap completes the text, the next one goes on. A pause ends with a tap.
void AdventureView::GoOn() {
  if (_isRead) return;
  if (scroll.IsShown() && _typed < float(_length)) {
    _typed = float(_length);
    return;
  }
  _isRead = true;
  App::Get<SoundManager>().PlaySe(SeType::ADV);
}

Task<> AdventureView::TurnSky(std::string address) {
  turnedSky.Load(address);
  turnedSky.Motion.Alpha = 0;
  turnedSky.Show();
  co_await Until([this] { return turnedSky.Ready(); });
  co_await turnedSky.FadeTo(1, 0.6f);
  landscape.Load(address);
  co_await Until([this] { return landscape.Ready(); });
  turnedSky.Hide();
}

void AdventureView::LightLamps(int count) {
  for (std::size_t i = 0; i < lamps.size(); ++i)
    lamps[i].Load(Format("stage/lamp/{0}/{1}", int(i % 2), int(i) < count ? "on" : "off"));
}

// The doll enters from the nearer side. One that is on the stage walks to its new place.
void AdventureView::Enter(const SceneCue& cue) {
  const auto to = cue.Look == "left" ? StageDoll::Left : cue.Look == "right" ? StageDoll::Right : StageDoll::Middle;
  const CharacterModel* character = CharacterNamed(cue.Who);
  if (!character) return Log::Error("There is no character {0}.", cue.Who);
  StageDoll* doll = Find(cue.Who);
  const bool isNew = !doll;
  if (isNew) {
    doll = &cast.Add<StageDoll>(cue.Who);
    _people.push_back(*doll);
    doll->Name = cue.Who;
    doll->FullName = character->CharacterName;
    const int look = cue.Number != 0 ? cue.Number : LookOf(*character);
    doll->Attribute = int(CharacterSeriesAppearanceMap.OrFirst(look).Attribute);
    doll->Size = 1.7f;
    doll->Load(look);
    doll->Set("size", "10 10");
  }
  const float before = Places[doll->At];
  doll->Stand(to);
  if (!isNew) doll->Motion.Offset.X = before - Places[to];
  doll->Run(doll->Walk(to == StageDoll::Left ? StageDoll::Left : StageDoll::Right, 0, WalkSeconds));
}

Task<> AdventureView::Leave(StageDoll* doll) {
  const Ref<StageDoll> leaving = *doll;
  std::erase_if(_people, [&](const auto& one) { return one.Get() == doll; });
  co_await doll->Walk(doll->At == StageDoll::Left ? StageDoll::Left : StageDoll::Right, FarAway, WalkSeconds);
  if (leaving) leaving->Destroy();
}

void AdventureView::UpdateAutoButton() {
  autoButton.SetText(_isAuto ? "オートON" : "オートOFF");
  autoButton.Style(_isAuto ? "selected" : "secondary");
}

bool AdventureView::BackScene() {
  if (_isOver) return false;
  End();
  return true;
}

void AdventureView::End() {
  if (std::exchange(_isOver, true)) return;
  if (FrontScene() == SceneNames::Adventure)
    ::Back();
  else
    Destroy();
}

extern constexpr ScreenFacts AdventureScreen{.Name = SceneNames::Adventure,
                                             .Make = &MakeScreen<AdventureView>,
                                             .Menus = KeepsMenus,
                                             .Music = SameMusic,
                                             .Header = false};

extern constexpr ScreenFacts InGameAdvScreen{
    .Name = SceneNames::InGameAdv, .Make = &MakeScreen<AdventureView>, .Stacks = Stacking::Overlay, .Header = false};
