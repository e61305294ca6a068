#include "game/battle/result/in_game_result_view.h"

#include <algorithm>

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
#include "game/quest/quest_ways.h"

void ResultCharacterView::Fill(const BattleResultCharacterModel& result) {
  const UserCharacterModel& card = *result.Character;
  icon.Load(GetCharacterIconAddress(card.CharacterCardMaster->CharacterAppearanceId, card.Rarity()));
  level.Set(Format("Lv.{0}", card.Level));
  levelUp.Show(card.Level > result.BeforeLevel);
  exp.Set(Format("EXP +{0}", card.Exp - result.BeforeExp));
  const int into = card.GetCurrentLevelExp(), all = card.GetNextLevelExp();
  gauge.SetValue(all > 0 ? float(std::max(0, into)) : 1, float(std::max(1, all)));
}

void ResultItem::Fill(const ContentContextModel& content, bool isMissionReward) {
  frame.Load(isMissionReward ? "ui/frame/gold" : "ui/frame");
  picture.Load(ContentPicture(content.ContentType, content.ContentId));
  count.Set(Format("×{0}", content.Amount));
}

Task<> InGameResultView::Initialize() {
  nextButton.OnClick([this] { ReturnFromQuest(_episodeId, true); });
  retryButton.OnClick([this] { return Retry(); });
  const auto result = BattleResult.Take();
  if (!result) co_return;
  _episodeId = result->EpisodeId;
  _secretCardId = result->SecretCharacterCardId;
  if (!result->ResultCharacters.empty())
    winner.Load(result->ResultCharacters.front().Character->CharacterCardMaster->CharacterAppearanceId);
  ShowPlayer(*result);
  ShowRewards(*result);
}

void InGameResultView::ShowPlayer(const BattleResultModel& result) {
  const UserInfoModel info = App::Get<UserManager>().GetUser().Info.value_or(UserInfoModel());
  rank.Set(std::to_string(info.Level()));
  addExp.Set(Format("+{0}", result.AddUserExp));
  money.Set(Format("+{0}", ToCurrencyString(result.AddGold)));
  int start = 0, end = 0;
  for (const UserRankModel& row : UserRankMasters) {
    if (row.UserRank == info.Level()) start = row.TotalRankExp;
    if (row.UserRank == info.Level() + 1) end = row.TotalRankExp;
  }
  _share = end > start ? float(info.Exp() - start) / float(end - start) : 1;
  restExp.Set(end > start ? Format("あと{0}", end - info.Exp()) : "");
  for (std::size_t i = 0; i < resultCharacters.size(); ++i) {
    resultCharacters[i].Show(i < result.ResultCharacters.size());
    if (i < result.ResultCharacters.size()) resultCharacters[i].Fill(result.ResultCharacters[i]);
  }
}

void InGameResultView::ShowRewards(const BattleResultModel& result) {
  const auto missions = MissionsOf(result.EpisodeId);
  for (std::size_t i = 0; i < questMissionElements.size() && i < missions.size(); ++i) {
    const bool isCleared = std::ranges::count(result.ClearedMissions, missions[i]->MissionMainId) > 0;
    questMissionElements[i].Fill(*missions[i], isCleared);
  }
  std::size_t shown = 0;
  const auto add = [&](const ContentContextModel& content, bool isMissionReward) {
    if (shown < items.size()) items[shown++].Fill(content, isMissionReward);
  };
  for (const UserItemModel& item : result.MissionClearRewards) add({ContentType::Item, item.ItemId, item.Count}, true);
  for (const ContentContextModel& content : result.AchievementRewards) add(content, true);
  for (const ContentContextModel& content : result.ClearRewards) add(content, false);
  noRewards.Show(shown == 0);
  while (shown < items.size()) items[shown++].Hide();
}

void InGameResultView::FirstShown() { Run(Play()); }

Task<> InGameResultView::Play() {
  App::Get<SoundManager>().PlaySe(SeType::RESULT);
  winner.Play("win");
  expGauge.SetValue(0);
  co_await title.Tween(0.35f, Ease::OutBack, [this](float t) { title.Motion = {.Scale = {t, t}, .Turn = -4}; });
  co_await expGauge.CountTo(_share);
  if (const SecretCardModel* card = SecretCardMap.Find(_secretCardId))
    co_await Tell("シークレットカード獲得", Format("「{0}」\n{1}", card->Name, card->Description));
}

Task<> InGameResultView::Retry() {
  if (co_await Busy(App::Get<BattleManager>().RetryBattle())) Go(SceneNames::InGame);
}

bool InGameResultView::BackScene() {
  ReturnFromQuest(_episodeId, true);
  return true;
}
