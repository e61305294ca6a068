#include "game/rewards/show/campaign_popups.h"

#include "engine/base/format.h"
#include "game/card/target_groups.h"
#include "game/core/collections.h"
#include "game/core/display_texts.h"
#include "game/core/server_timer.h"
#include "game/core/upward.h"
#include "game/gui/popup_samples.h"

void OpenCampaignItem::Fill(const CampaignModel& campaign) {
  picture.Load(Format("thum_campaign_{0}", int(campaign.CampaignType)));
  campaignCategory.Set(ToCampaignTypeString(campaign.CampaignType));
  campaignTitle.Set(TitleOf(campaign));
  campaignDescription.Set(DescriptionOf(campaign));
  const std::string end = EndOf(campaign);
  const Span left = end.empty() ? Span(0) : App::Get<ServerTimer>().GetRestTime(end);
  const auto days = std::chrono::duration_cast<std::chrono::days>(left).count();
  untilWhen.Set(Format("あと{0}日", days));
  untilWhen.Show(days > 0);
  button.Show(int(campaign.Transition) > 0);
}

namespace {

// Most campaigns run at the weekend. On other days this names the next ones.
std::string NextCampaignText() {
  const auto& timer = App::Get<ServerTimer>();
  const CampaignModel* next = nullptr;
  for (const CampaignModel& one : CampaignMap) {
    if (one.ReleaseAt.empty() || timer.Parse(one.ReleaseAt) <= timer.GetServerTimeNow()) continue;
    if (!next || one.ReleaseAt < next->ReleaseAt) next = &one;
  }
  return next ? Format("\n次は {0} から「{1}」", ConvertToDayAndTime(next->ReleaseAt), TitleOf(*next)) : "";
}

}  // namespace

void OpenCampaignPopup::Created() { Options.KeepsDisplay = true; }

void OpenCampaignPopup::ShowRecord() {
  const Campaigns campaigns = RunningCampaigns();
  warning.Show(campaigns.empty());
  warning.Set("現在開催中のキャンペーンはありません。" + NextCampaignText());
  listView.Show(campaigns,
                [this](OpenCampaignItem& item, const CampaignModel* campaign) {
                  item.Fill(*campaign);
                  item.button.OnClick([this, campaign] { return Follow(campaign); });
                },
                {.From = Reader::Keep});
}

Task<> OpenCampaignPopup::Follow(const CampaignModel* campaign) {
  const auto cards =
      campaign->TargetGroupId < 0 ? CardRows() : DefineTargetGroupContextsBy(campaign->TargetGroupId).Cards;
  if (!cards.empty()) {
    const auto goes =
        co_await Open<CampaignCharactersPopup>(campaign, Distinct(cards, &CharacterCardModel::CharacterCardId));
    if (!goes.value_or(false)) co_return;
  }
  if (TransitTo(campaign->Transition, campaign->TransitionId)) CampaignsAtHome.Set(true);
}

void CampaignCharactersPopup::Fill(const CampaignModel* campaign, CardRows cards) {
  const QuestSeriesModel* series = QuestSeriesMap.Find(campaign->TargetQuestSeriesId);
  listView.Show(std::move(cards), [series](CampaignCharacter& cell, const CharacterCardModel* card) {
    const int bonus = series ? DropBonusOf(*card, *series) : 0;
    cell.icon.SetCharacter(*card);
    cell.targetValue.Set(Format("{0}%UP", bonus));
    cell.targetValue.Show(bonus > 0);
  });
  eventButton.OnClick([this] { Reply(true); });
}

extern constexpr PopupSamples CampaignSamples = {
    PlayerSample<OpenCampaignPopup>,
    {"CampaignCharactersPopup",
     [](PopupManager& by) {
       const CampaignModel& campaign = CampaignMap.OrFirst(1);
       by.Run(by.Open<CampaignCharactersPopup>(&campaign, DefineTargetGroupContextsBy(campaign.TargetGroupId).Cards));
     },
     true}};
