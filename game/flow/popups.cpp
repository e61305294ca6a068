#include "game/flow/popups.h"

#include "game/battle/show/modes/in_game_continue_popup.h"
#include "game/battle/show/modes/in_game_menu_popup.h"
#include "game/battle/show/result/secret_card_popup.h"
#include "game/card/target_groups.h"
#include "game/character/show/favorite_character_popup.h"
#include "game/character/show/filter_sort_popup.h"
#include "game/character/show/limit_break_detail_popup.h"
#include "game/character/show/point_conversion.h"
#include "game/character/show/share_or_capture.h"
#include "game/character/show/skill_fortify_popups.h"
#include "game/character/show/training_popups.h"
#include "game/collection/show/card_frame_add_popup.h"
#include "game/collection/show/character_icon_popup.h"
#include "game/collection/show/exchange_popups.h"
#include "game/collection/show/exchange_shop_popup.h"
#include "game/collection/show/library_popup.h"
#include "game/core/collections.h"
#include "game/core/server_timer.h"
#include "game/core/upward.h"
#include "game/deck/show/carry_item_popup.h"
#include "game/deck/show/passive_effect_popup.h"
#include "game/deck/show/quest_friend_selection_popup.h"
#include "game/gacha/show/gacha_play_confirm_popup.h"
#include "game/gacha/show/gacha_reveal_popup.h"
#include "game/gui/app_review_popup.h"
#include "game/gui/dialogs.h"
#include "game/gui/notify_tween.h"
#include "game/gui/payment_popup.h"
#include "game/gui/rewarded_ad_popup.h"
#include "game/gui/text_input_popup.h"
#include "game/gui/ui_effect_manager.h"
#include "game/guild/show/guild_detail_view.h"
#include "game/guild/show/guild_entry_popups.h"
#include "game/guild/show/guild_offers.h"
#include "game/guild/show/guild_player_popups.h"
#include "game/guild/show/guild_ranking_popups.h"
#include "game/guild/show/guild_request_confirm_popup.h"
#include "game/home/show/character_menu_popup.h"
#include "game/home/show/daily_appeal_popup.h"
#include "game/icons/item_popups.h"
#include "game/player/library_collection_manager.h"
#include "game/player/show/credit_add_popup.h"
#include "game/player/show/credit_confirm_popups.h"
#include "game/player/show/information_popup.h"
#include "game/player/show/user_config_popup.h"
#include "game/player/user_manager.h"
#include "game/pvp/show/exhibition_enemy_select_view.h"
#include "game/pvp/show/league_popups.h"
#include "game/pvp/show/league_top_modal.h"
#include "game/pvp/show/room_id_popup.h"
#include "game/quest/show/episode_detail_popup.h"
#include "game/quest/show/global_quest_select_popup.h"
#include "game/quest/show/ranking_popups.h"
#include "game/rewards/show/campaign_popups.h"
#include "game/rewards/show/content_popups.h"
#include "game/rewards/show/login_bonus_popup.h"
#include "game/rewards/show/mission_popup.h"
#include "game/rewards/show/present_popups.h"
#include "game/shop/show/purchase_popups.h"
#include "game/shop/show/shop_popup.h"
#include "game/shop/show/shop_purchase_history_popup.h"
#include "game/title/show/account_popups.h"
#include "game/title/show/download_view.h"
#include "game/title/show/inquiry_popups.h"
#include "game/title/show/system_popups.h"
#include "game/title/show/title_menu_popup.h"
#include "game/title/show/transfer_popups.h"
#include "game/tutorial/show/light_tutorial_popup.h"
#include "game/tutorial/show/tutorial_again_popup.h"

namespace {

const Contents SampleContents = {{ContentType::Item, 8001, 50},
                                 {ContentType::Card, 10414, 1},
                                 {ContentType::Item, 2001, 100000},
                                 {ContentType::Item, 7001, 3},
                                 {ContentType::Item, 6001, 12}};

std::vector<GuildModel> SampleGuilds() {
  return {{.Id = 1, .Name = "灯籠町夜警団", .GuildPolicyId = 3, .MemberCount = 12},
          {.Id = 2, .Name = "汁物の会", .IsAutoApproval = true, .GuildPolicyId = 5, .MemberCount = 30},
          {.Id = 3, .Name = "負けたらおごる会", .GuildPolicyId = 1, .MemberCount = 1},
          {.Id = 4, .Name = "氷室で昼寝", .IsAutoApproval = true, .MemberCount = 7}};
}

UserCaches SampleUsers() {
  return {{.Id = "1",
           .UserName = "花火屋の三代目",
           .Level = 42,
           .LastLoginDate = "20260401103000",
           .Characters = {{.CharacterCardId = 10414}}},
          {.Id = "2",
           .UserName = "金魚すくい師",
           .Level = 7,
           .LastLoginDate = "20260331183000",
           .Characters = {{.CharacterCardId = 10112}}}};
}

// The table is empty when its file is damaged.
template <class Row>
const Row* FirstOf(const PlainTable<Row>& table) {
  return table.empty() ? &BlankRow<Row>() : &*table.begin();
}

UserCharacterPtr FirstCard() { return App::Get<UserManager>().GetUser().Characters->front(); }

struct PopupSample {
  std::string_view Name;
  void (*Open)(PopupManager&);
  bool IsForPlayer = false;  // needs a logged-in player
};

constexpr PopupSample Samples[] = {
    {"MessagePopup", [](PopupManager& by) { by.Run(Tell("お知らせ", "プレゼントが届きました。")); }},
    {"ConfirmPopup", [](PopupManager& by) { by.Run(Ask("確認", "この内容でよろしいですか？", "決定")); }},
    {"MaintenancePopup",
     [](PopupManager& by) {
       by.Run(by.Open<MaintenancePopup>(MaintenanceModel{.FromDate = "20260401100000", .ToDate = "20260401150000"}));
     }},
    {"AppVersionPopup", [](PopupManager& by) { by.Run(by.Open<AppVersionPopup>()); }},
    {"ConnectionErrorPopup", [](PopupManager& by) { by.Run(by.Open<ConnectionErrorPopup>()); }},
    {"AccountBanPopup", [](PopupManager& by) { by.Run(by.Open<AccountBanPopup>()); }},
    {"UserDataCreationPopup", [](PopupManager& by) { by.Run(by.Open<UserDataCreationPopup>()); }},
    {"AgreementServicePopup", [](PopupManager& by) { by.Run(by.Open<AgreementServicePopup>()); }},
    {"PrivacyPolicyPopup",
     [](PopupManager& by) { by.Run(by.Open<PrivacyPolicyPopup>(0, std::function<void(int)>())); }},
    {"AppReviewPopup", [](PopupManager& by) { by.Run(by.Open<AppReviewPopup>()); }},
    {"FilterSortPopup", [](PopupManager& by) { by.Run(by.Open<FilterSortPopup>(FilterSortContext(), 0)); }},
    {"SecretCardFilterPopup",
     [](PopupManager& by) {
       by.Run(
           by.Open<FilterSortPopup>(FilterSortContext{.Type = FilterType::SecretCard, .Sort = SortType::ByIndex}, 0));
     }},
    {"ExchangeCharacterConfirmPopup",
     [](PopupManager& by) {
       by.Run(
           by.Open<ExchangeCharacterConfirmPopup>(PointConversion{.Counts = {0, 1, 2, 5, 12},
                                                                  .BeforePoint = 320,
                                                                  .AfterPoint = 427,
                                                                  .Bonuses = {{6003, 2, 3}},
                                                                  .Warning = "※ポイント変換したカードは消失します。"}));
     }},
    {"TextInputPopup",
     [](PopupManager& by) {
       by.Run(by.Open<TextInputPopup>(TextQuestion{.Title = "プレイヤー名",
                                                   .Detail = "全角10文字以内で入力してください",
                                                   .Initial = "ホシ",
                                                   .Min = 1,
                                                   .Max = 10}));
     }},
    {"TitleMenuPopup", [](PopupManager& by) { by.Run(by.Open<TitleMenuPopup>()); }},
    {"CreditAddPopup",
     [](PopupManager& by) { by.Run(by.Open<CreditAddPopup>(CreditAddPopup::Wish{UserCredit::Capacity + 1})); }},
    {"CreditAddConfirmPopup", [](PopupManager& by) { by.Run(by.Open<CreditAddConfirmPopup>()); }, true},
    {"CreditConfirmPopup",
     [](PopupManager& by) { by.Run(by.Open<CreditConfirmPopup>(1, true, CreditConfirmPopup::For::Quest)); }, true},
    {"PlayByZeroConfirmPopup", [](PopupManager& by) { by.Run(by.Open<PlayByZeroConfirmPopup>(3002)); }, true},
    {"UserConfigPopup", [](PopupManager& by) { by.Run(Open<UserConfigPopup>()); }, true},
    {"CardFrameAddPopup", [](PopupManager& by) { by.Run(OfferCardFrames()); }, true},
    {"LimitBreakDetailPopup", [](PopupManager& by) { by.Run(by.Open<LimitBreakDetailPopup>(FirstCard(), 1, 1)); },
     true},
    {"CacheClear", [](PopupManager& by) { by.Run(ClearCache()); }},
    {"InGameMenuPopup", [](PopupManager& by) { by.Run(by.Open<InGameMenuPopup>(1001)); }, true},
    {"SecretCardPopup", [](PopupManager& by) { by.Run(by.Open<SecretCardPopup>(1)); }, true},
    {"InGameContinuePopup", [](PopupManager& by) { by.Run(by.Open<InGameContinuePopup>()); }, true},
    {"GlobalQuestSelectPopup", [](PopupManager& by) { by.Run(by.Open<GlobalQuestSelectPopup>()); }, true},
    {"EpisodeDetailPopup", [](PopupManager& by) { by.Run(by.Open<EpisodeDetailPopup>(1005)); }, true},
    {"EpisodeWarningPopup", [](PopupManager& by) { by.Run(by.Open<EpisodeWarningPopup>(1005)); }, true},
    {"ProloguePlayPopup", [](PopupManager& by) { by.Run(by.Open<ProloguePlayPopup>("灯籠町の夜1話\n消えた灯り")); }},
    {"QuestClearRankingPopup",
     [](PopupManager& by) {
       by.Run(by.Open<QuestClearRankingPopup>(
           QuestRankingModel{.QuestRankingSets = {{10111, 1}, {10313, 2}, {10514, 3}, {11114, 4}, {10423, 5}}}));
     },
     true},
    {"AchievementRewardPopup",
     [](PopupManager& by) {
       by.Run(by.Open<AchievementRewardPopup>(std::vector<AchievementRewardModel>{
           {"十段め まだ笑える", {{ContentType::Item, 8001, 50}}, 1, 0},
           {"三十段め ひざが笑う", {{ContentType::Item, 8001, 100}}, 0, 1},
           {"六十段め 灯りも笑う", {{ContentType::Item, 8001, 200}, {ContentType::Item, 6005, 1}}, 0, 0}}));
     },
     true},
    {"ItemListPopup", [](PopupManager& by) { by.Run(by.Open<ItemListPopup>()); }, true},
    {"ItemDetailPopup", [](PopupManager& by) { by.Run(by.Open<ItemDetailPopup>(6001)); }, true},
    {"ItemDetailSmallPopup", [](PopupManager& by) { by.Run(by.Open<ItemDetailSmallPopup>(SampleContents[1])); }, true},
    {"ContentContextsPopup",
     [](PopupManager& by) {
       by.Run(by.Open<ContentContextsPopup>("ミッション達成！", "報酬を受け取りました", SampleContents));
     },
     true},
    {"PresentBoxPopup", [](PopupManager& by) { by.Run(by.Open<PresentBoxPopup>()); }, true},
    {"PresentBoxHistoryPopup", [](PopupManager& by) { by.Run(by.Open<PresentBoxHistoryPopup>()); }, true},
    {"LoginBonusReceiveEffectPopup", [](PopupManager& by) { by.Run(ShowLoginBonusesIfNeeded()); }, true},
    {"ShareOrCapture",
     [](PopupManager& by) {
       by.Run(ShowToShare(App::Get<LibraryCollectionManager>().Library.LibraryCharacters.front().CharacterCardId));
     },
     true},
    {"CharacterTrainingDetailPopup",
     [](PopupManager& by) { by.Run(by.Open<CharacterTrainingDetailPopup>(FirstOf(TrainingMasters))); }, true},
    {"CharacterTrainingSkipPopup",
     [](PopupManager& by) {
       by.Run(by.Open<CharacterTrainingSkipPopup>(FirstOf(TrainingMasters), App::Get<ServerTimer>().ToString()));
     },
     true},
    {"SkillDetailPopup", [](PopupManager& by) { by.Run(by.Open<SkillDetailPopup>(FirstCard(), 1)); }, true},
    {"SkillBonusPopup", [](PopupManager& by) { by.Run(by.Open<SkillBonusPopup>(FirstCard())); }, true},
    {"SkillFortifyByItemPopup",
     [](PopupManager& by) { by.Run(by.Open<SkillFortifyByItemPopup>(FirstCard(), 6002, 3)); }, true},
    {"LightTutorialPopup",
     [](PopupManager& by) { by.Run(by.Open<LightTutorialPopup>(TutorialEnums::FunctionType::SkillFortify)); }, true},
    {"TutorialAgainPopup", [](PopupManager& by) { by.Run(by.Open<TutorialAgainPopup>()); }},
    {"MissionPopup", [](PopupManager& by) { by.Run(by.Open<MissionPopup>(-1)); }, true},
    {"OpenCampaignPopup", [](PopupManager& by) { by.Run(by.Open<OpenCampaignPopup>()); }, true},
    {"CampaignCharactersPopup",
     [](PopupManager& by) {
       const CampaignModel& campaign = CampaignMap.OrFirst(1);
       by.Run(by.Open<CampaignCharactersPopup>(&campaign, DefineTargetGroupContextsBy(campaign.TargetGroupId).Cards));
     },
     true},
    {"DataTransferSelectPopup", [](PopupManager& by) { by.Run(by.Open<DataTransferSelectPopup>(false)); }, true},
    {"DataTransferPreparePopup", [](PopupManager& by) { by.Run(by.Open<DataTransferPreparePopup>()); }, true},
    {"DataTransferPrepareInputPopup", [](PopupManager& by) { by.Run(by.Open<DataTransferPrepareInputPopup>()); }},
    {"DataTransferPrepareCompletedPopup",
     [](PopupManager& by) {
       AccountTransferPrepareResponseModel prepared;
       prepared.TransferId = "K7WPMX2RQ9TD", prepared.TransferPassword = "tomoshibi999";
       by.Run(by.Open<DataTransferPrepareCompletedPopup>(prepared));
     }},
    {"DataTransferPreviewPopup", [](PopupManager& by) { by.Run(by.Open<DataTransferPreviewPopup>()); }},
    {"DataTransferPreviewConfirmPopup",
     [](PopupManager& by) {
       AccountTransferPreviewResponseModel account;
       account.DisplayId = "H100001", account.UserName = "ホシ", account.Level = 12;
       by.Run(by.Open<DataTransferPreviewConfirmPopup>(account));
     }},
    {"PassportPopup", [](PopupManager& by) { by.Run(by.Open<PassportPopup>()); }},
    {"InquiryMenuPopup", [](PopupManager& by) { by.Run(by.Open<InquiryMenuPopup>()); }},
    {"InquiryPopup", [](PopupManager& by) { by.Run(by.Open<InquiryPopup>(InquiryType::BugFound)); }},
    {"InquiryConfirmPopup",
     [](PopupManager& by) {
       by.Run(by.Open<InquiryConfirmPopup>(
           InquiryType::BugFound,
           UserInquiryContext{"tomoshibi@example.com", "バトル", "未選択", "鈴の音が止まりません。"}));
     }},
    {"InquiryThankYouPopup", [](PopupManager& by) { by.Run(by.Open<InquiryThankYouPopup>()); }},
    {"PickerPopup", [](PopupManager& by) { by.Run(by.Open<PickerPopup>()); }},
    {"InformationPopup", [](PopupManager& by) { by.Run(by.Open<InformationPopup>()); }, true},
    {"DailyAppealPopup",
     [](PopupManager& by) { by.Run(by.Open<DailyAppealPopup>(std::vector{FirstOf(PopupAppealMasters)})); }, true},
    {"CharacterMenuPopup", [](PopupManager& by) { by.Run(by.Open<CharacterMenuPopup>()); }, true},
    {"PassiveEffectPopup",
     [](PopupManager& by) {
       Formation formation;
       for (const auto& card : *App::Get<UserManager>().GetUser().Characters)
         formation.Characters.push_back({card.get()});
       by.Run(by.Open<PassiveEffectPopup>(ComputePassiveEffects(formation)));
     },
     true},
    {"QuestFriendSelectionPopup",
     [](PopupManager& by) {
       const auto& cards = *App::Get<UserManager>().GetUser().Characters;
       by.Run(by.Open<QuestFriendSelectionPopup>(
           std::vector<QuestFriendModel>{{"1", "花火屋の三代目", true, "20260401103000", cards[2]},
                                         {"2", "金魚すくい師", false, "20260331183000", cards[3]}},
           [](const UserCharacterModel&) { return false; }));
     },
     true},
    {"FavoriteCharacterPopup",
     [](PopupManager& by) {
       const auto& cards = *App::Get<UserManager>().GetUser().Characters;
       by.Run(by.Open<FavoriteCharacterPopup>(cards[0], cards[2]));
     },
     true},
    {"CarryItemPopup",
     [](PopupManager& by) {
       by.Run(by.Open<CarryItemPopup>(App::Get<ItemManager>().GetQuestItems(), ItemManager::Items()));
     },
     true},
    {"ExchangeShopPopup", [](PopupManager& by) { by.Run(OpenExchangeShop()); }, true},
    {"ExchangeShopConfirmPopup", [](PopupManager& by) { by.Run(by.Open<ExchangeShopConfirmPopup>(8, 801)); }, true},
    {"ExchangeShopResultPopup",
     [](PopupManager& by) {
       by.Run(by.Open<ExchangeShopResultPopup>("交換完了", "交換が完了しました。", Contents{SampleContents[1]}));
     },
     true},
    {"LibraryPopup", [](PopupManager& by) { by.Run(OpenLibrary()); }, true},
    {"CharacterIconPopup",
     [](PopupManager& by) { by.Run(by.Open<CharacterIconPopup>(std::vector<const CharacterCardModel*>())); }, true},
    {"ShopPopup", [](PopupManager& by) { by.Run(OpenShop()); }, true},
    {"ShopProductDetailPopup", [](PopupManager& by) { by.Run(by.Open<ShopProductDetailPopup>(&ShopMap.OrFirst(5))); },
     true},
    {"ShopPurchaseConfirmPopup",
     [](PopupManager& by) { by.Run(by.Open<ShopPurchaseConfirmPopup>(&ShopMap.OrFirst(4))); }, true},
    {"ShopAgeConfirmPopup", [](PopupManager& by) { by.Run(by.Open<ShopAgeConfirmPopup>()); }, true},
    {"ShopPurchaseHistoryPopup", [](PopupManager& by) { by.Run(by.Open<ShopPurchaseHistoryPopup>()); }, true},
    {"PaymentPopup", [](PopupManager& by) { by.Run(by.Open<PaymentPopup>("星祭りの大袋", 4900)); }},
    {"GachaPlayConfirmPopup",
     [](PopupManager& by) {
       by.Run(by.Open<GachaPlayConfirmPopup>(
           1, GachaProductModel{.ResourceId = ItemConst::FreeGemId, .Cost = 50, .Amount = 1}));
     },
     true},
    {"GachaRevealPopup",
     [](PopupManager& by) { by.Run(by.Open<GachaRevealPopup>(std::vector<int>{10725, 10714, 10112})); }, true},
    {"LeagueTopModal", [](PopupManager& by) { by.Run(by.Open<LeagueTopModal>()); }, true},
    {"LeagueDetailPopup",
     [](PopupManager& by) {
       by.Run(by.Open<LeagueDetailPopup>(UserLeagueModel{.LeagueType = MiscEnums::LeagueType::ALeague,
                                                         .Score = 262,
                                                         .TotalMaxScore = 540,
                                                         .WinCount = 86,
                                                         .LoseCount = 41,
                                                         .MaxConsecutiveWinCount = 11}));
     },
     true},
    {"LeagueSeasonResultPopup",
     [](PopupManager& by) { by.Run(by.Open<LeagueSeasonResultPopup>(562, 547, MiscEnums::LeagueType::ALeague)); },
     true},
    {"LeagueRewardPopup",
     [](PopupManager& by) { by.Run(by.Open<LeagueRewardPopup>(RewardsOf(MiscEnums::LeagueType::ALeague))); }, true},
    {"BattleShipRewards", [](PopupManager& by) { by.Run(by.Open<LeagueRewardPopup>(RewardsOfBattleShip(1))); }, true},
    {"BattleShipResultRankPopup", [](PopupManager& by) { by.Run(by.Open<BattleShipResultRankPopup>(12)); }},
    {"RoomIdPopup", [](PopupManager& by) { by.Run(by.Open<RoomIdPopup>()); }, true},
    {"ExhibitionBattleConfirmPopup",
     [](PopupManager& by) { by.Run(by.Open<ExhibitionBattleConfirmPopup>(ExhibitionCards(false))); }, true},
    {"GuildInitialMenuPopup", [](PopupManager& by) { by.Run(by.Open<GuildInitialMenuPopup>()); }},
    {"GuildCreatePopup", [](PopupManager& by) { by.Run(by.Open<GuildCreatePopup>()); }},
    {"GuildSearchPopup", [](PopupManager& by) { by.Run(by.Open<GuildSearchPopup>()); }},
    {"GuildSearchResultPopup", [](PopupManager& by) { by.Run(by.Open<GuildSearchResultPopup>(SampleGuilds())); }, true},
    {"UserDraftListPopup",
     [](PopupManager& by) {
       GuildDraftListForUserResponse drafts;
       drafts.Guilds = SampleGuilds();
       drafts.ComeDrafts = {{.GuildId = 1}, {.GuildId = 2}};
       by.Run(by.Open<UserDraftListPopup>(drafts));
     },
     true},
    {"GuildAutoApprovalEditPopup", [](PopupManager& by) { by.Run(by.Open<GuildAutoApprovalEditPopup>(1)); }},
    {"GuildPolicyEditPopup", [](PopupManager& by) { by.Run(by.Open<GuildPolicyEditPopup>(2)); }},
    {"GuildPlayerSearchPopup", [](PopupManager& by) { by.Run(by.Open<GuildPlayerSearchPopup>()); }},
    {"GuildSearchPlayerResultPopup",
     [](PopupManager& by) { by.Run(by.Open<GuildSearchPlayerResultPopup>(SampleUsers())); }, true},
    {"GuildOfferListPopup",
     [](PopupManager& by) {
       GuildOfferModel offer{.LimitBreakId = 1, .LimitBreakSheet = 1, .EnemyPanelNum = 1, .PlayerName = "金魚すくい師"};
       offer.UserCharacterModel = FirstCard();
       GuildOfferModel helped = offer;
       helped.EnemyPanelNum = 2, helped.PlayerName = "花火屋の三代目", helped.HaveYouPlayed = 1;
       by.Run(by.Open<GuildOfferListPopup>(std::vector{offer, helped}));
     },
     true},
    {"GuildRankingPopup",
     [](PopupManager& by) {
       std::vector<GuildRankingResponse> ranking(SampleGuilds().size());
       for (std::size_t i = 0; i < ranking.size(); ++i) {
         ranking[i].GuildName = SampleGuilds()[i].Name;
         ranking[i].Rank = int(i) + 1;
         ranking[i].Score = 12480 - int(i) * 1373;
         ranking[i].LeaderUser = SampleUsers()[i % SampleUsers().size()];
       }
       by.Run(by.Open<GuildRankingPopup>(ranking));
     },
     true},
    {"GuildRankingRewardPopup", [](PopupManager& by) { by.Run(by.Open<GuildRankingRewardPopup>()); }, true},
    {"GuildRankingResultPopup",
     [](PopupManager& by) {
       GuildRankingResultResponse result;
       result.Score = 8420, result.TopUser = SampleUsers()[0], result.TopUserScore = 1240;
       result.Prizes = SampleContents;
       by.Run(by.Open<GuildRankingResultPopup>(result));
     },
     true},
    {"GuildRequestConfirmPopup", [](PopupManager& by) { by.Run(by.Open<GuildRequestConfirmPopup>(FirstCard(), 1, 1)); },
     true},
    {"NotifyTween", [](PopupManager& by) { by.Run(Notify("修行エリア「鬼火山のふもと」が解放されました。")); }},
    {"UIEffect", [](PopupManager& by) { by.Run(App::Get<UIEffectManager>().Play(UIEffects::FeaturesLiberation)); }},
    {"RewardedAdPopup", [](PopupManager& by) { by.Run(ShowAdMove()); }},
};

Task<> SignInAndOpen(void (*open)(PopupManager&)) {
  auto& user = App::Get<UserManager>();
  if (co_await user.Login() && co_await LoadAllUserData()) open(App::Get<PopupManager>());
}

}  // namespace

bool OpenPopup(std::string_view name) {
  const PopupSample* found = FindBy(Samples, &PopupSample::Name, name);
  if (!found) return false;
  auto& popups = App::Get<PopupManager>();
  if (found->IsForPlayer && !App::Get<UserManager>().GetUser().Info)
    popups.Run(SignInAndOpen(found->Open));
  else
    found->Open(popups);
  return true;
}

std::vector<std::string_view> PopupNames() {
  std::vector<std::string_view> names;
  for (const PopupSample& sample : Samples) names.push_back(sample.Name);
  return names;
}
