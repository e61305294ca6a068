#include "game/quest/show/episode_detail_popup.h"

#include <algorithm>

#include "game/battle/data/quest_missions.h"
#include "game/card/target_groups.h"
#include "game/character/passive_effects.h"
#include "game/gui/popup_samples.h"
#include "game/master/battle_rows.h"
#include "game/master/card_rows.h"
#include "game/master/consts.h"
#include "game/master/picture_addresses.h"
#include "game/master/title_rows.h"
#include "game/player/credit_controller.h"
#include "game/quest/quest_looks.h"
#include "game/quest/quest_manager.h"

namespace {

std::string BuffText(const QuestDetailModel& detail) {
  if (int(detail.QuestBuffTargetParameter) < 1 || detail.QuestBuffScaleFactor < 1) return "特になし";
  return BonusText(detail.QuestBuffTargetGroupId, detail.QuestBuffTargetParameter, detail.QuestBuffScaleFactor);
}

// Categories without missions. Their rules are shown instead.
struct SpecialFight {
  QuestEnums::Category Category;
  const char* Title;
  const char* Rules[3];
};
constexpr SpecialFight SpecialFights[] = {
    {QuestEnums::Category::Event_Challenge,
     "エピソード情報",
     {"1枚ずつ順番に、相手1人と戦います。", "1度でも負けると、そこで終わりです。",
      "勝ちぬくと、到達報酬がもらえます。"}},
    {QuestEnums::Category::LimitBreak,
     "KALTOR突破クエスト",
     {"どのカードでも挑戦できます。", "勝つと、カードのシートに灯りがともります。",
      "灯りが9つそろうと、KALTOR突破できます。"}},
};

const SpecialFight* SpecialFightOf(QuestEnums::Category category) {
  const auto found = std::ranges::find(SpecialFights, category, &SpecialFight::Category);
  return found == std::end(SpecialFights) ? nullptr : found;
}

std::string CreditText(int ownCredits) {
  const int count = App::Get<CreditController>().CreditsToStart(ownCredits);
  return count == 0       ? "今は必要なし"
         : ownCredits > 0 ? Format("必ず{0}つ消費", count)
                          : Format("1つで{0}分遊べる", CreditUseTime() / 60);
}

// Shows the first cards of a group as icons. False when the group is not a list of cards.
bool ShowCards(Many<MaskedCharacterIcon>& icons, const TargetGroupContext& group) {
  const bool isList = group.Type == TargetGroupContext::Kind::Card && !group.Cards.empty();
  for (std::size_t i = 0; i < icons.size(); ++i) {
    icons[i].Show(isList && i < group.Cards.size());
    if (isList && i < group.Cards.size()) icons[i].SetCharacter(*group.Cards[i]);
  }
  return isList;
}

}  // namespace

void EpisodeQuestInfo::SetConditions(const QuestEpModel& episode) {
  const QuestDetailModel& detail = QuestDetailMap.OrFirst(episode.QuestDetailId);
  const int capacity = int(detail.Capacity);
  memberCount.Set(Format("{0}人で参加", capacity / 100));
  supportCount.Set(capacity % 100 > 0 ? Format("{0}人まで参加可能", capacity % 100) : "参加できません");
  const auto showCredit = [this, own = episode.CreditCount] { credit.Set(CreditText(own)); };
  showCredit();
  App::Get<CreditController>().Changed.Listen(this, showCredit);
  bonus.Set(BuffText(detail));
  const bool hasBonus = detail.QuestBuffScaleFactor > 0;
  bonusField.Back(hasBonus ? "quest/field/gold" : "quest/field");
  bonus.Set("color", hasBonus ? "#c8321e" : "#2a2450");
  const TargetGroupContext may = DefineTargetGroupContextsBy(detail.LimitedTargetGroupId);
  const TargetGroupContext mayNot = DefineTargetGroupContextsBy(detail.BannedTargetGroupId);
  const bool showsMay = ShowCards(limited, may), showsMayNot = ShowCards(banned, mayNot);
  limitedIcons.Show(showsMay);
  bannedIcons.Show(showsMayNot);
  limitedText.Show(!showsMay);
  bannedText.Show(!showsMayNot);
  limitedText.Set(DefineEpisodeDetailCharacterText(detail.Capacity, may, false));
  bannedText.Set(DefineEpisodeDetailCharacterText(detail.Capacity, mayNot, true));
}

void EpisodeDetailMissionView::SetMission(std::string mission, bool isCleared) {
  star.Load(isCleared ? "ui/star/on" : "ui/star/off");
  stamp.Show(isCleared);
  text.Set(std::move(mission));
  Back(isCleared ? "quest/field/gold" : "quest/field");
}

void EpisodeEnemyView::SetEnemy(const QuestBattleModel& row, int number, bool isLast) {
  const EnemyModel& enemy = EnemyMap.OrFirst(row.EnemyId);
  doll.Load(enemy.CardAppearanceId);
  doll.Mirrored = true;
  doll.Size = isLast ? 0.68f : 0.56f;
  label.Load(isLast ? "ui/badge" : "ui/pill");
  attribute.Load(AttributeAddress(enemy.Attribute));
  wave.Set(Format("W{0}", number));
  level.Set(Format("Lv.{0}", enemy.EnemyLevel));
}

void EpisodeDetailPopup::Created() {
  tabs.Index.Listen(this, [this](int index) {
    conditions.Show(index == 0);
    clearRewards.Show(index == 1);
  });
}

void EpisodeDetailPopup::Fill(int episodeId) {
  const QuestEpModel& row = QuestEpisodeMap.OrFirst(episodeId);
  const QuestSeriesModel& series = SeriesOf(episodeId);
  const SpecialFight* special = SpecialFightOf(series.QuestCategory);
  // The rewards of a challenge are in AchievementRewardPopup.
  const bool isChallenge = series.QuestCategory == QuestEnums::Category::Event_Challenge;
  tabs.SetTexts(isChallenge ? std::vector<std::string>{"参加条件"}
                            : std::vector<std::string>{"参加条件", "クリア報酬"});
  title.Set(special ? special->Title : "エピソード詳細");
  episode.Set(Format("EPISODE {0}", row.EpNum));
  episode.Show(series.QuestCategory != QuestEnums::Category::LimitBreak);
  stage.Load("encounter/" + LandscapeOf(series));
  std::vector<const QuestBattleModel*> waves;
  for (const QuestBattleModel& wave : QuestBattleMap.Find(row.QuestBattleId)) {
    if (EnemyMap.Find(wave.EnemyId)) waves.push_back(&wave);
  }
  noBattle.Show(waves.empty());
  for (std::size_t i = 0; i < enemies.size(); ++i) {
    enemies[i].Show(i < waves.size());
    if (i < waves.size()) enemies[i].SetEnemy(*waves[i], int(i) + 1, i + 1 == waves.size());
  }
  const auto rules = MissionsOf(episodeId);
  const auto texts = MissionTexts(episodeId);
  const auto& quests = App::Get<QuestManager>();
  bool hasAll = true;
  for (std::size_t i = 0; i < missions.size() && i < rules.size(); ++i) {
    const bool isCleared = quests.IsMissionCleared(episodeId, rules[i]->MissionMainId);
    hasAll = hasAll && isCleared;
    missions[i].SetMission(texts[i], isCleared);
  }
  missionArea.Show(!special);
  ruleArea.Show(special);
  for (std::size_t i = 0; special && i < ruleTexts.size(); ++i) ruleTexts[i].Set(special->Rules[i]);
  for (const auto& reward :
       QuestMissionRewardMap.Find(QuestMissionMap.OrFirst(row.QuestMissionId).QuestMissionRewardGroupId)) {
    missionReward.Fill({ContentType::Item, reward.ItemId, reward.Count}, true);
    missionRewardName.Set(DefineNameFrom(ContentType::Item, reward.ItemId));
    break;
  }
  missionRewardReceived.Show(hasAll);
  constexpr int aboutFights = 6;  // the first tips are about fights and can be read without their titles
  if (const int count = std::min(aboutFights, int(std::ranges::distance(TipsMasters))); count > 0)
    advice.Set((TipsMasters.begin() + episodeId % count)->TipsDetail);
  conditions.SetConditions(row);
  ShowRewards(row);
}

void EpisodeDetailPopup::ShowRewards(const QuestEpModel& row) {
  std::vector<const QuestClearRewardGroupModel*> rewards;
  for (const QuestClearRewardGroupModel& reward : QuestClearRewardMap.Find(row.QuestClearRewardGroupId))
    rewards.push_back(&reward);
  const bool isCleared = IsCleared(App::Get<QuestManager>().Records(), row.QuestEpId);
  clearRewards.List::Show(rewards, [isCleared](ClearRewardCell& cell, const QuestClearRewardGroupModel* reward) {
    const bool isOnce = reward->QuestClearRewardLotteryScaleFactor == 0;
    cell.icon.Fill({reward->ContentType, reward->ContentId, reward->Amount}, true);
    cell.name.Set(DefineShortNameFrom(reward->ContentType, reward->ContentId));
    cell.first.Show(isOnce);
    cell.received.Show(isOnce && isCleared);
  });
}

void EpisodeWarningPopup::Fill(int episodeId) { conditions.SetConditions(QuestEpisodeMap.OrFirst(episodeId)); }

void ProloguePlayPopup::Created() {
  decisionButton.OnClick([this] { Reply(true); });
}

extern constexpr PopupSamples EpisodeDetailSamples = {
    PlayerSample<EpisodeDetailPopup, 1005>,
    PlayerSample<EpisodeWarningPopup, 1005>,
    {"ProloguePlayPopup", [](PopupManager& by) { by.Run(by.Open<ProloguePlayPopup>("灯籠町の夜1話\n消えた灯り")); }}};
