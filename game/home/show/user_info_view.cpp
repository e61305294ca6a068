#include "game/home/show/user_info_view.h"

#include "engine/base/format.h"
#include "game/card/user_character_model.h"
#include "game/core/collections.h"
#include "game/core/display_texts.h"
#include "game/core/scene_names.h"
#include "game/core/upward.h"
#include "game/master/player_rows.h"
#include "game/player/name_entry.h"
#include "game/player/user_manager.h"
#include "game/pvp/pvp_manager.h"

void UserInfoView::Created() {
  profileButton.OnClick([] { Go(SceneNames::Profile); });
}

void UserInfoView::ShowRecord() {
  const UserModel& user = App::Get<UserManager>().GetUser();
  userName.Set(ShownName(user.UserName()));
  userLevel.Set(std::to_string(user.Level()));
  const AchievementModel* title = AchievementMap.Find(user.AchievementId());
  userTitle.Set(title ? title->AchievementName : "称号なし");

  const auto leader = user.GetCharacter(user.FavoriteCharacterCd());
  const int look = leader ? leader->CharacterCardMaster().CharacterAppearanceId : 0;
  leaderIcon.Load(
      look ? Format("{0}_Icon/icon_chara_{1}_{0}", look, leader->Rarity() >= CharacterEnums::Rarity::SR ? "sr" : "n")
           : "");

  const auto showGrade = [](LeagueGradeIcon& icon, MiscEnums::LeagueType league) {
    const UserLeagueModel* record = App::Get<PvpManager>().GetUserLeagueBy(league);
    icon.Show(record != nullptr);
    if (record) icon.SetGrade(record->Score, league);
  };
  showGrade(leagueAIcon, MiscEnums::LeagueType::ALeague);
  showGrade(leagueSIcon, MiscEnums::LeagueType::SLeague);

  const UserRankModel* now = FindBy(UserRankMasters, &UserRankModel::UserRank, user.Level());
  const UserRankModel* next = FindBy(UserRankMasters, &UserRankModel::UserRank, user.Level() + 1);
  expRemain.Set("あと" + (next ? ToCurrencyString(next->TotalRankExp - user.Exp()) : "---"));
  const int span = now && next ? next->TotalRankExp - now->TotalRankExp : 0;
  expFill.SetValue(span > 0 ? float(user.Exp() - now->TotalRankExp) / float(span) : 1);
}
