#include "game/battle/result/in_game_result_view.h"

#include <algorithm>
#include <cmath>

#include "game/assets/sound_manager.h"
#include "game/battle/data/battle_manager.h"
#include "game/battle/data/quest_missions.h"
#include "game/core/display_texts.h"
#include "game/core/upward.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/master/picture_addresses.h"
#include "game/master/player_rows.h"
#include "game/player/user_manager.h"
#include "game/quest/quest_manager.h"
#include "game/quest/quest_ways.h"

namespace {
constexpr float RunSeconds = 1;  // seconds in which a gauge runs

// Not a mere story, nor one whose wins are used up.
bool CanPlayAgain(int episodeId) {
  return App::Get<UserManager>().GetUser().IsFinishedTutorial() && !IsStoryOnly(QuestEpisodeMap.OrFirst(episodeId)) &&
         !IsClearLimitReached(App::Get<QuestManager>().Records(), SeriesOf(episodeId));
}
}  // namespace

void ResultCharacterView::Fill(const BattleResultCharacterModel& result) {
  const UserCharacterModel& card = *result.Character;
  icon.Load(GetCharacterIconAddress(card.CharacterCardMaster->CharacterAppearanceId, card.Rarity()));
  const int group = card.CharacterSeriesAppearanceMaster->CardLevelGroupId;
  _spans = SpansOf(CardLevelGroupMap.OrFirst(group), &CardLevelGroupModel::Level, &CardLevelGroupModel::Exp);
  _before = result.BeforeExp, _after = card.Exp, _level = result.BeforeLevel, _last = card.Level;
  exp.Set(Format("EXP +{0}", _after - _before));
  levelUp.Hide();
  ShowExp(_before);
}

void ResultCharacterView::ShowExp(int now) {
  const LevelSpan span = SpanAt(_spans, now);
  level.Set(Format("Lv.{0}", std::min(span.Level, _last)));
  gauge.SetValue(ShareOf(span, now));
}

Task<> ResultCharacterView::Play() {
  for (float t = 0; _after > _before && t < RunSeconds; t += App::Current().FrameSeconds()) {
    const int now = int(std::lerp(float(_before), float(_after), t / RunSeconds));
    ShowExp(now);
    if (std::min(SpanAt(_spans, now).Level, _last) > _level && !levelUp.IsShown()) {
      App::Get<SoundManager>().PlaySe(SeType::LEVEL);
      levelUp.Show();
      Run(levelUp.Tween(0.25f, Ease::OutBack, [this](float s) { levelUp.Motion.Scale = {s, s}; }));
    }
    co_await Frames(1);
  }
  ShowExp(_after);
}

void ResultItem::Fill(const ContentContextModel& content, bool isMissionReward) {
  frame.Load(isMissionReward ? "ui/frame/gold" : "ui/frame");
  picture.Load(ContentPicture(content.ContentType, content.ContentId));
  count.Set(Format("×{0}", content.Amount));
  mission.Show(isMissionReward);
}

Task<> InGameResultView::Initialize() {
  nextButton.OnClick([this] { ReturnFromQuest(_episodeId, true); });
  retryButton.OnClick([this] { return Retry(); });
  levelUp.Hide();
  const auto result = BattleResult.Take();
  if (!result) co_return;
  _episodeId = result->EpisodeId;
  retryButton.Show(CanPlayAgain(_episodeId));
  _secretCardId = result->SecretCharacterCardId;
  if (!result->ResultCharacters.empty())
    winner.Load(result->ResultCharacters.front().Character->CharacterCardMaster->CharacterAppearanceId);
  const UserInfoModel info = App::Get<UserManager>().GetUser().Info.value_or(UserInfoModel());
  _spans = SpansOf(UserRankMasters, &UserRankModel::UserRank, &UserRankModel::TotalRankExp);
  _after = info.Exp(), _before = _after - result->AddUserExp;
  _rank = SpanAt(_spans, _before).Level;
  addExp.Set(Format("+{0}", result->AddUserExp));
  money.Set(Format("+{0}", ToCurrencyString(result->AddGold)));
  ShowExp(_before);
  for (std::size_t i = 0; i < resultCharacters.size(); ++i) {
    resultCharacters[i].Show(i < result->ResultCharacters.size());
    if (i < result->ResultCharacters.size()) resultCharacters[i].Fill(result->ResultCharacters[i]);
  }
  FillMissions(*result);
  FillRewards(*result);
}

void InGameResultView::ShowExp(int exp) {
  const LevelSpan span = SpanAt(_spans, exp);
  rank.Set(std::to_string(span.Level));
  restExp.Set(span.End > span.Start ? Format("あと{0}", std::max(0, span.End - exp)) : "");
  expGauge.SetValue(ShareOf(span, exp));
}

// Stars that were won earlier shine from the start. The challenge road has none.
void InGameResultView::FillMissions(const BattleResultModel& result) {
  const bool isChallenge = SeriesOf(result.EpisodeId).QuestCategory == QuestEnums::Category::Event_Challenge;
  missions.Show(!isChallenge);
  if (isChallenge) return;
  const auto all = MissionsOf(result.EpisodeId);
  for (std::size_t i = 0; i < questMissionElements.size() && i < all.size(); ++i) {
    const auto among = [&](const std::vector<int>& ids) { return std::ranges::count(ids, all[i]->MissionMainId) > 0; };
    const bool isOld = among(result.BeforeClearedMissions);
    questMissionElements[i].Fill(*all[i], isOld);
    if (!isOld && among(result.ClearedMissions)) _earned.push_back(i);
  }
}

void InGameResultView::FillRewards(const BattleResultModel& result) {
  const auto add = [&](const ContentContextModel& content, bool isMissionReward) {
    if (_items < items.size()) items[_items++].Fill(content, isMissionReward);
  };
  for (const UserItemModel& item : result.MissionClearRewards) add({ContentType::Item, item.ItemId, item.Count}, true);
  for (const ContentContextModel& content : result.AchievementRewards) add(content, true);
  for (const ContentContextModel& content : result.ClearRewards) add(content, false);
  noRewards.Hide();
  for (std::size_t i = 0; i < items.size(); ++i) items[i].Hide();
}

void InGameResultView::FirstShown() { Run(Play()); }

Task<> InGameResultView::Play() {
  App::Get<SoundManager>().PlaySe(SeType::RESULT);
  winner.Play("win");
  co_await title.Tween(0.35f, Ease::OutBack, [this](float t) { title.Motion = {.Scale = {t, t}, .Turn = -4}; });
  co_await Seconds(0.4f);
  co_await PlayMissions();
  co_await PlayExp();
  for (std::size_t i = 0; i < resultCharacters.size(); ++i) {
    if (resultCharacters[i].IsShown()) Run(resultCharacters[i].Play());
  }
  co_await Seconds(1.1f);
  co_await PlayRewards();
  if (const SecretCardModel* card = SecretCardMap.Find(_secretCardId))
    co_await Tell("シークレットカード獲得", Format("「{0}」\n{1}", card->Name, card->Description));
}

Task<> InGameResultView::PlayMissions() {
  for (const std::size_t place : _earned) {
    Run(questMissionElements[place].Earn());
    co_await Seconds(0.3f);
  }
}

// The gauge runs through the levels; it waits while one is celebrated.
Task<> InGameResultView::PlayExp() {
  if (_after <= _before) co_return;
  App::Get<SoundManager>().PlaySe(SeType::EXP);
  for (float t = 0; t < RunSeconds; t += App::Current().FrameSeconds()) {
    const int now = int(std::lerp(float(_before), float(_after), std::min(1.0f, t / 0.9f)));
    ShowExp(now);
    if (const int level = SpanAt(_spans, now).Level; level > _rank) {
      _rank = level;
      App::Get<SoundManager>().PlaySe(SeType::LEVEL);
      levelUp.Show();
      co_await levelUp.Tween(0.25f, Ease::OutBack, [this](float s) { levelUp.Motion.Scale = {s, s}; });
      co_await Seconds(0.75f);
    }
    co_await Frames(1);
  }
  ShowExp(_after);
}

Task<> InGameResultView::PlayRewards() {
  noRewards.Show(_items == 0);
  if (_items > 0) App::Get<SoundManager>().PlaySe(SeType::REWARD);
  for (std::size_t i = 0; i < _items; ++i) {
    ResultItem& item = items[i];
    item.Show();
    Run(item.Tween(0.25f, Ease::OutBack, [&item](float t) { item.Motion.Scale = {t, t}; }));
    co_await Seconds(0.08f);
  }
}

Task<> InGameResultView::Retry() {
  if (co_await Busy(App::Get<BattleManager>().RetryBattle())) Go(SceneNames::InGame);
}

bool InGameResultView::BackScene() {
  ReturnFromQuest(_episodeId, true);
  return true;
}
