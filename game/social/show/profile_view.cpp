#include "game/social/show/profile_view.h"

#include <algorithm>

#include "engine/draw/window.h"
#include "game/character/card_question.h"
#include "game/character/show/favorite_character_popup.h"
#include "game/character/show/share_or_capture.h"
#include "game/collection/show/library_popup.h"
#include "game/core/constants.h"
#include "game/core/scene_names.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/screen_facts.h"
#include "game/gui/text_input_popup.h"
#include "game/guild/guild_manager.h"
#include "game/master/consts.h"
#include "game/master/queries.h"
#include "game/player/league_ranks.h"
#include "game/player/library_collection_manager.h"
#include "game/player/name_entry.h"
#include "game/player/user_info_model.h"
#include "game/player/user_manager.h"
#include "game/pvp/pvp_manager.h"
#include "game/pvp/show/league_popups.h"
#include "game/social/friend_manager.h"

namespace {

constexpr float CrestTurn = 6;  // degrees a second

UserManager& Users() { return App::Get<UserManager>(); }
const UserInfoModel& Self() { return *Users().GetUser().Info; }

// How many entries of each kind the collection has.
struct Progress {
  const char* Name;
  std::size_t Have, Of;
};
std::array<Progress, 4> Collected() {
  const UserLibraryModel& library = App::Get<LibraryCollectionManager>().Library;
  return {{{"キャラクター", library.LibraryCharacters.size(), FetchValidMdCharacterCards().size()},
           {"シーンカード", library.LibrarySecretCards.size(), SecretCardMap.All().size()},
           {"称号", library.LibraryAchievements.size(), AchievementMap.All().size()},
           {"タッグスキル", library.LibraryTagSkills.size(), TagMap.All().size()}}};
}

std::string GuildText() {
  const auto& guilds = App::Get<GuildManager>();
  return guilds.MyGuild() ? guilds.MyGuildName() : CanGuildLiberate() ? "未所属" : "coming soon";
}

std::string GuildStatus() {
  const auto& guilds = App::Get<GuildManager>();
  if (!guilds.MyGuild()) return GuildText();
  const GuildMemberModel* self = guilds.MyGuildMember();
  return Format("所属：{0}\n役職：{1}", guilds.MyGuildName(), self ? self->RoleTitle() : "");
}

}  // namespace

void ProfileLeague::Show(MiscEnums::LeagueType league, const UserLeagueModel* record) {
  const LeagueRankModel& rank = GetLeagueRankBy(league, record ? record->Score : 0);
  badge.SetGrade(rank);
  shade.Show(!record);
  ranking.Show(record != nullptr);
  rankName.Set(record ? rank.RankName : "未参加");
  if (!record) return;
  button.OnClick([league = *record] { return ::Open<LeagueDetailPopup>(league); });
}

void ProfileLeague::SetPlace(int place) { ranking.Set(place < 0 ? "--" : Format("{0}位", place + 1)); }

Task<> ProfileView::Initialize() {
  leagueA.SetPlace(-1), leagueS.SetPlace(-1);
  greetingEditButton.OnClick([this] { return EditGreeting(); });
  nameEditButton.OnClick([this] { return EditName(); });
  achievementEditButton.OnClick([] { return OpenLibrary(LibraryEnums::Type::Achievement); });
  changeFavoriteButton.OnClick([this] { return ChangeFavorite(); });
  shareButton.OnClick([this] { return Share(); });
  guildDetailButton.OnClick([] { return Tell("同盟ステータス", GuildStatus()); });
  collectionDetailButton.OnClick([this] { return ShowCollection(); });
  playerIdCopyButton.OnClick([this] { return CopyId(); });
  playerIdCopiedLabel.Motion.Alpha = 0;
  co_return;
}

void ProfileView::Frame(float seconds) { crest.Motion.Turn += CrestTurn * seconds; }

void ProfileView::ShowRecord() {
  const UserInfoModel& info = Self();
  const bool fits = std::ranges::count(info.Message(), '\n') < 2;  // its bubble has room for two lines
  greetingLabel.Set(fits ? info.Message() : Replace(info.Message(), "\n", "　"));
  nameLabel.Set(ShownName(info.UserName()));
  levelLabel.Set(info.level ? std::to_string(info.Level()) : "-");
  const AchievementModel* title = AchievementMap.Find(info.AchievementId());
  achievementLabel.Set(title ? title->AchievementName : "称号なし");
  guildNameLabel.Set(GuildText());
  std::size_t have = 0, of = 0;
  for (const Progress& one : Collected()) have += one.Have, of += one.Of;
  collectionProgressLabel.Set(Format("{0}/{1}", have, of));
  playerIdLabel.Set(info.DisplayId());
  const auto& friends = App::Get<FriendManager>();
  friendLabel.Set(friends.IsLoaded ? Format("{0}人", friends.Friends.Count()) : "");
  using enum MiscEnums::LeagueType;
  leagueA.Show(ALeague, FindRecord(info.Leagues, ALeague));
  leagueS.Show(SLeague, FindRecord(info.Leagues, SLeague));
  ShowFavorite();
}

// Without a favourite card, the last one stays.
void ProfileView::ShowFavorite() {
  _favoriteCharacter = Users().GetUser().GetCharacter(Self().FavoriteCharacterCd());
  if (!_favoriteCharacter) return;
  icon.SetCharacter(_favoriteCharacter, false);
  card.SetCharacter(*_favoriteCharacter);
  card.Held = [this] { ShowCardDetail(_favoriteCharacter); };
}

void ProfileView::FirstShown() {
  Run(CountFriends());
  Run(ShowPlaces());
}

Task<> ProfileView::ShowPlaces() {
  const auto places = co_await App::Get<PvpManager>().GetCurrentRanking();
  if (!places) co_return;
  leagueA.SetPlace(places->RankingLeagueA);
  leagueS.SetPlace(places->RankingLeagueS);
}

// Loads the friends if no screen has done so. News of them wait for the friend screen.
Task<> ProfileView::CountFriends() {
  if (!App::Get<FriendManager>().IsLoaded) co_await App::Get<FriendManager>().CountFriends();
}

// Opens the window again with the same text when it has a forbidden word.
Task<> ProfileView::EditGreeting() {
  std::string text = Self().Message();
  for (int status = Status::GREETING_INCLUDED_NG_WORD; status == Status::GREETING_INCLUDED_NG_WORD;) {
    const auto entered = co_await ::Open<TextInputPopup>(TextQuestion{.Title = "挨拶メッセージを変更",
                                                                      .Detail = "挨拶メッセージを入力してください",
                                                                      .Initial = text,
                                                                      .Placeholder = "挨拶メッセージ",
                                                                      .Min = UserMessageLength.Min,
                                                                      .Max = UserMessageLength.Max,
                                                                      .Lines = true,
                                                                      .MayBeEmpty = true});
    if (!entered || *entered == Self().Message()) co_return;
    text = *entered;
    status = co_await Busy(Users().RequestUpdateGreetingMessage(text));
  }
}

Task<> ProfileView::EditName() {
  std::string text = Self().UserName();
  for (int status = Status::USER_NAME_INCLUDED_NG_WORD; status == Status::USER_NAME_INCLUDED_NG_WORD;) {
    const auto entered = co_await ::Open<TextInputPopup>(TextQuestion{.Title = "プレイヤー名を変更",
                                                                      .Detail = "プレイヤー名を入力してください",
                                                                      .Initial = text,
                                                                      .Placeholder = "プレイヤー名",
                                                                      .Min = UserNameLength.Min,
                                                                      .Max = UserNameLength.Max});
    if (!entered || *entered == Self().UserName()) co_return;
    text = *entered;
    status = co_await Busy(Users().RequestUpdateName(text));
  }
}

Task<> ProfileView::ChangeFavorite() {
  const CardQuestion question{.Marks = [](const UserCharacterModel& one) { return MarksForList(one, true); }};
  while (const auto code = co_await ChooseCard(question)) {
    const auto chosen = Users().GetUser().GetCharacter(*code);
    if (chosen && co_await MakeFavorite(chosen)) co_return ::Back();
  }
}

Task<> ProfileView::Share() {
  if (_favoriteCharacter)
    co_await ShowToShare(_favoriteCharacter->CharacterCardId);
  else
    co_await Tell("カード未選択", "お気に入りカードが見つかりません。");
}

Task<> ProfileView::ShowCollection() {
  std::string text;
  for (const Progress& one : Collected()) text += Format("{0}：{1}/{2}\n", one.Name, one.Have, one.Of);
  text.pop_back();
  co_await Tell("コレクションステータス", text);
}

Task<> ProfileView::CopyId() {
  if (Window* window = App::Current().GetWindow()) window->SetClipboard(Self().DisplayId());
  _copied = TellCopied();
  co_return;
}

Task<> ProfileView::TellCopied() {
  co_await playerIdCopiedLabel.FadeTo(1, 0.4f);
  co_await Seconds(0.8f);
  co_await playerIdCopiedLabel.FadeTo(0, 0.8f);
}

extern constexpr ScreenFacts ProfileScreen{
    .Name = SceneNames::Profile, .Make = &MakeScreen<ProfileView>, .Title = "プロフィール", .KeepsBackground = true};
