#include "game/flow/popups.h"

#include "game/core/list_of.h"
#include "game/core/upward.h"
#include "game/gui/popup_samples.h"
#include "game/player/user_manager.h"

LIST_OF(const PopupSamples, Samples, AccountSamples, AppReviewSamples, CampaignSamples, CardFrameAddSamples,
        CarryItemSamples, CharacterIconSamples, CharacterMenuSamples, ContentSamples, CreditAddSamples,
        CreditConfirmSamples, DailyAppealSamples, DialogsSamples, DownloadSamples, EpisodeDetailSamples,
        ExchangeSamples, ExchangeShopSamples, ExhibitionEnemySelectSamples, FavoriteCharacterSamples, FilterSortSamples,
        GachaPlayConfirmSamples, GachaRevealSamples, GlobalQuestSelectSamples, GuildDetailSamples, GuildEntrySamples,
        GuildOffersSamples, GuildPlayerSamples, GuildRankingSamples, GuildRequestConfirmSamples, InGameContinueSamples,
        InGameMenuSamples, InformationSamples, InquirySamples, ItemSamples, LeagueSamples, LeagueTopSamples,
        LibrarySamples, LightTutorialSamples, LimitBreakDetailSamples, LoginBonusSamples, MissionSamples, NotifySamples,
        PassiveEffectSamples, PaymentSamples, PointConversionSamples, PresentSamples, PurchaseSamples,
        QuestFriendSelectionSamples, RankingSamples, RewardedAdSamples, RoomIdSamples, SecretCardSamples,
        ShareOrCaptureSamples, ShopPurchaseHistorySamples, ShopSamples, SkillFortifySamples, SystemSamples,
        TextInputSamples, TitleMenuSamples, TrainingSamples, TransferSamples, UiEffectSamples, UserConfigSamples);

static const PopupSample* Find(std::string_view name) {
  for (const PopupSamples& samples : Samples) {
    for (const PopupSample& sample : samples) {
      if (sample.Name == name) return &sample;
    }
  }
  return nullptr;
}

static Task<> SignInAndOpen(void (*open)(PopupManager&)) {
  auto& user = App::Get<UserManager>();
  if (co_await user.Login() && co_await LoadAllUserData()) open(App::Get<PopupManager>());
}

bool OpenPopup(std::string_view name) {
  const PopupSample* found = Find(name);
  if (!found) return false;
  auto& popups = App::Get<PopupManager>();
  if (found->NeedsPlayer && !App::Get<UserManager>().GetUser().Info)
    popups.Run(SignInAndOpen(found->Open));
  else
    found->Open(popups);
  return true;
}

std::vector<std::string_view> PopupNames() {
  std::vector<std::string_view> names;
  for (const PopupSamples& samples : Samples) {
    for (const PopupSample& sample : samples) names.push_back(sample.Name);
  }
  return names;
}
