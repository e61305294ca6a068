#include "game/battle/show/result/in_game_result_view.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/scene/touch_router.h"
#include "game/assets/sound_manager.h"
#include "game/battle/battle_screen.h"
#include "game/battle/data/battle_manager.h"
#include "game/battle/data/quest_missions.h"
#include "game/battle/show/result/secret_card_popup.h"
#include "game/card/limit_break_rules.h"
#include "game/collection/show/card_frame_add_popup.h"
#include "game/core/constants.h"
#include "game/core/display_texts.h"
#include "game/core/scene_names.h"
#include "game/core/upward.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/screen_facts.h"
#include "game/gui/ui_effect_manager.h"
#include "game/guild/guild_manager.h"
#include "game/home/liberation_controller.h"
#include "game/icons/limit_break_lamps.h"
#include "game/master/player_rows.h"
#include "game/player/library_collection_manager.h"
#include "game/player/user_manager.h"
#include "game/quest/quest_manager.h"
#include "game/quest/show/quest_ways.h"

namespace {
constexpr float RunSeconds = 1;   // seconds in which a gauge runs
constexpr float RestSeconds = 3;  // until the screen goes on by itself after a win for a card

// False for an episode without a fight, and when its number of wins is used up.
bool CanPlayAgain(int episodeId) {
  return App::Get<UserManager>().GetUser().IsFinishedTutorial() && !IsStoryOnly(QuestEpisodeMap.OrFirst(episodeId)) &&
         !IsClearLimitReached(App::Get<QuestManager>().Records(), SeriesOf(episodeId));
}
}  // namespace

void ResultCharacterView::Fill(const BattleResultCharacterModel& result, const Campaigns& campaigns) {
  const UserCharacterModel& card = *result.Character;
  const int group = card.CharacterSeriesAppearanceMaster().CardLevelGroupId;
  _spans = SpansOf(CardLevelGroupMap.OrFirst(group), &CardLevelGroupModel::Level, &CardLevelGroupModel::Exp);
  _before = result.BeforeExp, _after = card.Exp, _level = result.BeforeLevel, _last = card.Level;
  _highest = card.UserMaxLevel();
  const bool waits = result.BeforeLevel == _highest && _highest < card.MaxLevel();  // for a limit break
  exp.Set(Format(waits ? "突破待ち +{0}" : "EXP +{0}", _after - _before));
  const std::string more = RateText(CardExpRate(campaigns, card.CharacterCardMaster()));
  campaign.Set("経験値" + more);
  campaign.Show(!more.empty());
  levelUp.Hide();
  _isInspired = result.IsInspired;
  ShowExp(_before);
  // A lent fighter gains no experience here.
  using enum QuestEnums::PlayerStatus;
  const bool isLent = result.Owner == Friend || result.Owner == Guest;
  icon.SetCharacter(result.Character, !isLent);
  icon.SetCharacter(0, CharacterEnums::Rarity::None);  // its level runs below
  lender.Show(isLent);
  lender.Set(result.Owner == Friend ? "仲間" : "ゲスト");
  lender.Back(result.Owner == Friend ? "ui/tag/green" : "ui/night");
  level.Show(!isLent), gauge.Show(!isLent), exp.Show(!isLent);
  if (isLent) campaign.Hide();
}

// The gauge of a card at its highest level stays full.
void ResultCharacterView::ShowExp(int now) {
  const LevelSpan span = SpanAt(_spans, now);
  const int reached = std::min(span.Level, _last);
  level.Set(Markup("<size=75%>Lv.</size>{0}<size=75%>/{1}</size>", reached, _highest));
  gauge.SetValue(reached == _highest ? 1 : ShareOf(span, now));
}

void ResultCharacterView::Grow(int exp) {
  ShowExp(exp);
  if (std::min(SpanAt(_spans, exp).Level, _last) <= _level) return;
  ++_level;
  App::Get<SoundManager>().PlaySe(SeType::LEVEL);
  levelUp.Show();
  Run(levelUp.Tween(0.25f, Ease::OutBack, [this](float s) { levelUp.Motion.Scale = {s, s}; }));
}

Task<> ResultCharacterView::Play() {
  if (_isInspired) {
    App::Get<SoundManager>().PlaySe(SeType::INSPIRATION);
    co_await App::Get<UIEffectManager>().Play(UIEffects::SpecialSkillLevelUp, this);
  }
  for (float t = 0; _after > _before && t < RunSeconds; t += App::Current().FrameSeconds()) {
    Grow(int(std::lerp(float(_before), float(_after), t / RunSeconds)));
    co_await Frames(1);
  }
  Grow(_after);  // the last points may bring another level
}

void ResultItem::Fill(const ContentContextModel& content, bool isMissionReward) {
  icon.Fill(content, true);
  mission.Show(isMissionReward);
  campaign.Hide();
}

void ResultItem::Tell(const Campaigns& campaigns, const ContentContextModel& content, const CardRows& fighters) {
  if (content.ContentType != ContentType::Item) return;
  campaign.Set(RateText(ItemRate(campaigns, content.ContentId, fighters)));
  campaign.Show(!campaign.Reads().empty());
}

Task<> ResultItem::Appear() {
  Show();
  co_await Tween(0.25f, Ease::OutBack, [this](float t) { Motion.Scale = {t, t}; });
}

void LimitBreakResult::Fill(const LimitBreakContext& panel, int newWins) {
  // The card of a guild mate is in the call for help, in its state before this win.
  const GuildOfferModel* offer =
      App::Get<GuildManager>().GetGuildOffer(panel.FortifyCharacterCd, panel.LimitBreakSheet, panel.PanelNum);
  const auto mates = panel.IsForMate() && offer ? offer->UserCharacterModel : nullptr;
  const auto target =
      panel.IsForMate() ? mates : App::Get<UserManager>().GetUser().GetCharacter(panel.FortifyCharacterCd);
  const LimitBreakModel* row = target ? target->GetLimitBreak(panel.LimitBreakSheet, panel.PanelNum) : nullptr;
  Show(row != nullptr);
  if (!row) return;
  card.SetCharacter(target, false);
  name.Set(target->Name());
  sheet.Set(Format("シート{0}", panel.LimitBreakSheet));
  const auto [counted, needed] = target->DefineTargetLimitBreakStatus(*row);
  const int won = counted + (panel.IsForMate() ? newWins : 0);
  wins.Set(Format("この相手に {0} / {1}勝", std::min(won, needed), needed));
  _lit = FinishedPanels(*target, panel.LimitBreakSheet) + (panel.IsForMate() && won >= needed);
  _isNew = won >= needed;
  rest.Set(_lit == PanelsOfSheet ? "すべての灯りがともった！" : Format("あと{0}つで突破", PanelsOfSheet - _lit));
  if (panel.IsForMate()) rest.Set(Format("{0}の救援", offer->PlayerName));
  ShowLamps(lamps, _lit - _isNew, PanelsOfSheet);
}

Task<> LimitBreakResult::Play() {
  if (!_isNew || _lit < 1) co_return;
  Image& lamp = lamps[std::size_t(_lit - 1)];
  lamp.Load("ui/lamp/ready");
  App::Get<SoundManager>().PlaySe(SeType::MISSION);
  co_await lamp.Tween(0.3f, Ease::OutBack, [&lamp](float t) { lamp.Motion.Scale = {2 - t, 2 - t}; });
}

// The first tap shows the whole result at once. A quick second tap is ignored, and the screen stays until everything
// has been shown.
Task<> InGameResultView::Next() {
  if (!_telling.Running()) {
    Leave();
    co_return;
  }
  _showing.End();
  co_await Seconds(TouchRouter::QuickSeconds);
}

void InGameResultView::Leave() {
  TellUnlocked();
  ReturnFromQuest(Fought().EpisodeId, true, Fought().LimitBreak);
}

// Shows the notices of unlocked functions, once. They cover the gauge, so they wait until the result has been shown.
void InGameResultView::TellUnlocked() {
  const int levels = std::exchange(_levelsGained, -1);
  auto& liberation = App::Get<LiberationController>();
  if (levels >= 0) liberation.Run(liberation.TellAfterQuest(Fought().EpisodeId, levels));
}

Task<> InGameResultView::Initialize() {
  nextButton.OnClick([this] { return Next(); });
  retryButton.OnClick([this] { return Retry(); });
  levelUp.Hide(), campaign.Hide();
  if (Fought().EpisodeId == 0) co_return;  // opened by its name alone
  const BattleResultModel& result = Result();
  retryButton.Show(!Fought().LimitBreak && CanPlayAgain(Fought().EpisodeId));
  limitBreak.Hide();
  if (Fought().LimitBreak) limitBreak.Fill(*Fought().LimitBreak, WinsWith(Fought().ItemIds()));
  if (!result.ResultCharacters.empty())
    winner.Load(result.ResultCharacters.front().Character->CharacterCardMaster().CharacterAppearanceId);
  _spans = SpansOf(UserRankMasters, &UserRankModel::UserRank, &UserRankModel::TotalRankExp);
  _after = App::Get<UserManager>().GetUser().Exp(), _before = _after - result.AddUserExp;
  _rank = SpanAt(_spans, _before).Level;
  addExp.Set(Format("+{0}", result.AddUserExp));
  money.Set(Format("+{0}", ToCurrencyString(result.AddGold)));
  guildPointResult.Show(result.AddGuildPoint > 0);
  guildPoint.Set(Markup("+{0}<size=70%> pt.</size>", result.AddGuildPoint));
  if (result.AddGuildPoint > 0) noRewards.Set("同盟の点数が増えました");
  ShowExp(_before);
  campaigns.Set(MarksOf(Fought().Campaigns));
  campaign.Show(!campaigns.Reads().empty());
  fighters.Show(!IsStoryOnly(QuestEpisodeMap.OrFirst(Fought().EpisodeId)));  // an episode without a fight has none
  for (std::size_t i = 0; i < resultCharacters.size(); ++i) {
    resultCharacters[i].Show(i < result.ResultCharacters.size());
    if (i < result.ResultCharacters.size()) resultCharacters[i].Fill(result.ResultCharacters[i], Fought().Campaigns);
  }
  FillMissions();
  FillRewards();
  _levelsGained = result.AddUserLevel;
}

void InGameResultView::ShowExp(int exp) {
  const LevelSpan span = SpanAt(_spans, exp);
  rank.Set(std::to_string(span.Level));
  restExp.Set(span.End > span.Start ? Format("あと{0}", std::max(0, span.End - exp)) : "");
  expGauge.SetValue(ShareOf(span, exp));
}

// Stars that were won earlier shine from the start. The challenge road and the fights for a card have none.
void InGameResultView::FillMissions() {
  const bool isChallenge = SeriesOf(Fought().EpisodeId).QuestCategory == QuestEnums::Category::Event_Challenge;
  if (isChallenge) word.Set("制覇！");
  missions.Show(!isChallenge && !Fought().LimitBreak);
  if (isChallenge || Fought().LimitBreak) return;
  const auto all = MissionsOf(Fought().EpisodeId);
  const auto texts = MissionTexts(Fought().EpisodeId);
  for (std::size_t i = 0; i < questMissionElements.size() && i < all.size(); ++i) {
    const auto among = [&](const std::vector<int>& ids) { return std::ranges::count(ids, all[i]->MissionMainId) > 0; };
    const bool isOld = among(Result().BeforeClearedMissions);
    questMissionElements[i].Fill(texts[i], isOld);
    if (!isOld && among(Result().ClearedMissions)) _earned.push_back(i);
  }
}

void InGameResultView::FillRewards() {
  const BattleResultModel& result = Result();
  const auto add = [&](const ContentContextModel& content, bool isMissionReward) {
    if (_items < items.size()) items[_items++].Fill(content, isMissionReward);
    _hasCard |= IsCard(content.ContentType);
  };
  for (const UserItemModel& item : result.MissionClearRewards) add({ContentType::Item, item.ItemId, item.Count}, true);
  for (const ContentContextModel& content : result.AchievementRewards) add(content, true);
  CardRows fighters;
  for (const auto& one : result.ResultCharacters) fighters.push_back(&one.Character->CharacterCardMaster());
  for (const ContentContextModel& content : result.ClearRewards) {
    const std::size_t place = _items;
    add(content, false);
    if (place < _items) items[place].Tell(Fought().Campaigns, content, fighters);
  }
  noRewards.Hide();
  for (std::size_t i = 0; i < items.size(); ++i) items[i].Hide();
}

void InGameResultView::FirstShown() { Run(Play()); }

Task<> InGameResultView::Play() {
  _telling = TellAll();
  co_await Until([this] { return !_telling.Running(); });
  if (!Fought().LimitBreak) co_return;
  co_await limitBreak.Play();
  if (Fought().LimitBreak->IsForMate()) co_return;
  co_await Seconds(RestSeconds);
  co_await Until([this] { return IsShown(); });  // not while the details of a card cover it
  Leave();
}

Task<> InGameResultView::TellAll() {
  App::Get<SoundManager>().PlaySe(SeType::RESULT);
  winner.Play("win");
  _showing = ShowInTurn();
  co_await Until([this] { return !_showing.Running(); });
  ShowRest();
  TellUnlocked();
  if (SecretCardMap.Find(Result().SecretCharacterCardId))
    co_await Open<SecretCardPopup>(Result().SecretCharacterCardId);
  auto& collection = App::Get<LibraryCollectionManager>();
  if (App::Get<UserManager>().GetUser().IsFinishedTutorial()) collection.Run(collection.TellNewTitles());
  if (_hasCard && IsCardBoxFull()) {
    co_await Tell("カード所持枠上限", "カード所持枠がいっぱいです。\n入りきらないカードはプレゼントに届きます。");
    co_await OfferCardFrames();
  }
}

Task<> InGameResultView::ShowInTurn() {
  co_await title.Tween(0.35f, Ease::OutBack, [this](float t) { title.Motion = {.Scale = {t, t}, .Turn = -4}; });
  co_await Seconds(0.4f);
  co_await PlayMissions();
  co_await PlayExp();
  PlayFighters();
  co_await Seconds(1.1f);
  co_await PlayRewards();
}

// Shows at once what a tap has skipped.
void InGameResultView::ShowRest() {
  title.Motion = {.Turn = -4};
  for (const std::size_t place : std::exchange(_earned, {})) Run(questMissionElements[place].Earn());
  if (_after > _before) ShowExp(_after);
  if (_after > _before && SpanAt(_spans, _after).Level > _rank) _celebration = CelebrateLevel();
  PlayFighters();
  noRewards.Show(_items == 0);
  while (_itemsShown < _items) Run(items[_itemsShown++].Appear());
}

void InGameResultView::PlayFighters() {
  if (std::exchange(_haveFightersPlayed, true)) return;
  bool learns = false;
  for (std::size_t i = 0; i < resultCharacters.size(); ++i) {
    if (!resultCharacters[i].IsShown()) continue;
    Run(resultCharacters[i].Play());
    learns |= resultCharacters[i].Learns();
  }
  if (learns) App::Get<SoundManager>().PlaySe(SeType::EXP);
}

Task<> InGameResultView::PlayMissions() {
  while (!_earned.empty()) {
    Run(questMissionElements[_earned.front()].Earn());
    _earned.erase(_earned.begin());
    co_await Seconds(0.3f);
  }
}

// The gauge runs through the levels; it waits while one is celebrated.
Task<> InGameResultView::PlayExp() {
  if (_after <= _before) co_return;
  App::Get<SoundManager>().PlaySe(SeType::EXP);
  const Ref<UIEffect> sparkles = App::Get<UIEffectManager>().Stay(UIEffects::ExperienceKira, expGauge);
  for (float t = 0; t < RunSeconds; t += App::Current().FrameSeconds()) {
    const int now = int(std::lerp(float(_before), float(_after), std::min(1.0f, t / 0.9f)));
    ShowExp(now);
    if (const int level = SpanAt(_spans, now).Level; level > _rank) {
      _rank = level;
      _celebration = CelebrateLevel();
      co_await Until([this] { return !_celebration.Running(); });
    }
    co_await Frames(1);
  }
  ShowExp(_after);
  if (sparkles) sparkles->Destroy();
}

Task<> InGameResultView::CelebrateLevel() {
  App::Get<SoundManager>().PlaySe(SeType::LEVEL);
  levelUp.Show();
  co_await levelUp.Tween(0.25f, Ease::OutBack, [this](float s) { levelUp.Motion.Scale = {s, s}; });
  co_await Seconds(0.75f);
  levelUp.Hide();
}

Task<> InGameResultView::PlayRewards() {
  noRewards.Show(_items == 0);
  if (_items > 0) App::Get<SoundManager>().PlaySe(SeType::REWARD);
  while (_itemsShown < _items) {
    Run(items[_itemsShown++].Appear());
    co_await Seconds(0.08f);
  }
}

Task<> InGameResultView::Retry() {
  if (_telling.Running()) co_return _showing.End();
  if (!co_await AgreeToBattle(Fought().EpisodeId)) co_return;
  const auto quest = co_await Busy(App::Get<BattleManager>().RetryBattle(Fought()));
  if (!quest) co_return;
  _noNotices.emplace();
  TellUnlocked();
  Go(SceneNames::InGame({.Quest = quest}));
}

bool InGameResultView::BackScene() {
  nextButton.Push();
  return true;
}

extern constexpr ScreenFacts InGameResultScreen{.Name = SceneNames::InGameResult,
                                                .Make = &MakeScreen<InGameResultView>,
                                                .Stacks = Stacking::Battle,
                                                .Menus = KeepsBattleMenu,
                                                .Music = BGM_WIN,
                                                .Header = false};
