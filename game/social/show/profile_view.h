// The player's profile: favourite card, greeting, name, title and progress.
#pragma once
#include "game/gui/orbel_button.h"
#include "game/gui/scene_view.h"
#include "game/icons/character_card.h"
#include "game/icons/league_grade_icon.h"

struct UserLeagueModel;

// The player's rank in a league; dark until the first match.
class ProfileLeague : public Node {
  PARTS(Text, rankName, ranking)
  PARTS(Node, shade)
  PARTS(LeagueGradeIcon, badge)
  PARTS(Button, button)

 public:
  void Show(MiscEnums::LeagueType league, const UserLeagueModel* record);
  void SetPlace(int place);  // from 0; below 0: none
  using Node::Show;
};

class ProfileView : public BaseSceneView {
  PARTS(Node, crest)
  PARTS(CharacterCard, card)
  PARTS(CharacterIcon, icon)
  PARTS(Text, greetingLabel, achievementLabel, nameLabel, levelLabel, guildNameLabel, collectionProgressLabel,
        playerIdLabel, playerIdCopiedLabel, friendLabel)
  PARTS(OrbelButton, greetingEditButton, changeFavoriteButton, shareButton, nameEditButton, achievementEditButton,
        guildDetailButton, collectionDetailButton, playerIdCopyButton)
  PARTS(ProfileLeague, leagueA, leagueS)

 public:
  Task<> Initialize() override;

 protected:
  void FirstShown() override;
  void ShowRecord() override;
  void Frame(float seconds) override;

 private:
  void ShowFavorite();
  Task<> CountFriends();
  Task<> ShowPlaces();
  Task<> EditGreeting();
  Task<> EditName();
  Task<> ChangeFavorite();
  Task<> Share();
  Task<> ShowCollection();
  Task<> CopyId();
  Task<> TellCopied();

  UserCharacterPtr _favoriteCharacter;
  TaskSlot _copied;
};
