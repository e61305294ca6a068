#include "game/guild/show/guild_offers.h"

#include "engine/ui/switched.h"
#include "game/card/limit_break_rules.h"
#include "game/character/show/limit_break_detail_popup.h"
#include "game/core/upward.h"
#include "game/deck/quest_formation.h"
#include "game/gui/dialogs.h"
#include "game/gui/popup_samples.h"
#include "game/guild/guild_manager.h"
#include "game/master/quest_rows.h"
#include "game/player/sample_data.h"

namespace {

const LimitBreakModel* PanelOf(const GuildOfferModel& offer) {
  return offer.UserCharacterModel->GetLimitBreak(offer.LimitBreakSheet, offer.EnemyPanelNum);
}

// The level of the story or, if it has none, of the opponent.
std::string RecommendedLevel(const LimitBreakModel* panel) {
  const QuestEpModel* episode = panel ? QuestEpisodeMap.Find(panel->QuestEpId) : nullptr;
  const QuestStoryModel* story = episode ? QuestStoryMap.Find(episode->QuestStoryId) : nullptr;
  const EnemyModel* enemy = panel ? EnemyOf(*panel) : nullptr;
  const int level = story && story->PlayerLevelForStory > 0 ? story->PlayerLevelForStory
                    : enemy                                 ? enemy->EnemyLevel
                                                            : 0;
  return level > 0 ? Format("推奨Lv:{0}Lv", level) : "推奨Lv:未定";
}

}  // namespace

EnemyIconContext RequestedEnemy(const LimitBreakModel* panel) {
  const EnemyModel* enemy = panel ? EnemyOf(*panel) : nullptr;
  if (!enemy) return {};
  return {.EnemyAppearanceId = enemy->CardAppearanceId,
          .Difficulty = panel->QuestDifficulty,
          .Level = enemy->EnemyLevel,
          .CannotContinue = panel->CanYouContinue == 1};
}

EnemyIconContext EnemyOf(const GuildOfferModel& offer) { return RequestedEnemy(PanelOf(offer)); }

void GuildOfferCell::Fill(const GuildOfferModel& offer, bool isChosen) {
  enemyIcon.SetEnemy(EnemyOf(offer));
  characterIcon.SetCharacter(offer.UserCharacterModel, false);
  title.Set(Format("KALTOR突破{0}段階目のクエスト", offer.LimitBreakSheet));
  memberName.Set(offer.PlayerName);
  level.Set(RecommendedLevel(PanelOf(offer)));
  playedMask.Show(offer.HaveYouPlayed == 1);
  check.Show(isChosen);
  button.Set("face", isChosen ? "ui/row/ready" : "ui/row");
}

void GuildOfferListPopup::Fill(std::vector<GuildOfferModel> offers) {
  constexpr std::size_t Row = 128, MostInView = 3;
  room.Set("size", Format("100% {0}", std::clamp<std::size_t>(offers.size(), 1, MostInView) * Row + 12));
  warning.Show(offers.empty());
  list.Node::Show(!offers.empty());
  confirm.Enable(!offers.empty());
  confirm.OnClick([this] { Reply(_chosen); });
  std::vector<int> places(offers.size());
  for (int i = 0; i < int(places.size()); ++i) places[std::size_t(i)] = i;
  list.List::Show(places, [this, offers = std::move(offers)](GuildOfferCell& cell, const int& place) {
    cell.Fill(offers[std::size_t(place)], place == _chosen);
    cell.button.OnClick([this, place] {
      _chosen = place;
      App::Get<Switched>().Raise(false);
      list.Refill();
    });
  });
}

Task<> OpenGuildOffers() {
  const auto offers = App::Get<GuildManager>().GuildOffers();
  const auto chosen = co_await Open<GuildOfferListPopup>(offers);
  if (!chosen) co_return;
  if (*chosen < 0)
    co_await Tell("同盟リクエスト未選択", "同盟リクエストを指定してください。");
  else
    co_await AnswerOffer(offers[std::size_t(*chosen)]);
}

Task<> AnswerOffer(GuildOfferModel offer) {
  const LimitBreakModel* panel = PanelOf(offer);
  if (!panel) co_return;
  if (!co_await Open<LimitBreakDetailPopup>(offer.UserCharacterModel, offer.LimitBreakSheet, offer.EnemyPanelNum, true))
    co_return;
  Go(SceneNames::QuestFormation({.EpisodeId = panel->QuestEpId,
                                 .Type = QuestEnums::QuestBattleType::GuildOffer,
                                 .LimitBreak = LimitBreakContext{.FortifyCharacterCd = offer.TargetUserCharacterId,
                                                                 .LimitBreakId = offer.LimitBreakId,
                                                                 .LimitBreakSheet = offer.LimitBreakSheet,
                                                                 .PanelNum = offer.EnemyPanelNum,
                                                                 .Difficulty = panel->QuestDifficulty,
                                                                 .GuildPlayerCd = offer.TargetPlayerCd}}));
}

extern constexpr PopupSamples GuildOffersSamples = {
    {"GuildOfferListPopup",
     [](PopupManager& by) {
       GuildOfferModel offer{.LimitBreakId = 1, .LimitBreakSheet = 1, .EnemyPanelNum = 1, .PlayerName = "金魚すくい師"};
       offer.UserCharacterModel = FirstCard();
       GuildOfferModel helped = offer;
       helped.EnemyPanelNum = 2, helped.PlayerName = "花火屋の三代目", helped.HaveYouPlayed = 1;
       by.Run(by.Open<GuildOfferListPopup>(std::vector{offer, helped}));
     },
     true}};
