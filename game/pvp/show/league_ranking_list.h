// The rankings and the lists of rewards of the leagues and the battleship.
#pragma once
#include "engine/ui/list.h"
#include "engine/ui/toggle.h"
#include "game/icons/character_icon.h"
#include "game/icons/contentable_icon.h"
#include "game/icons/league_grade_icon.h"
#include "game/pvp/pvp_responses.h"

// A place in a ranking. The first three are shown as medals.
class PlaceView : public Node {
  PARTS(Image, medal)
  PARTS(Text, place)

 public:
  void SetRanking(int from, int to);  // 11〜20位
  void SetRanking(int ranking);
};

class LeagueRankingListItem : public Node {
  PARTS(PlaceView, place)
  PARTS(CharacterIcon, icon)
  PARTS(Text, userName, achievement, level, points)
  PARTS(LeagueGradeIcon, grade)

 public:
  void SetRanking(const PvpRankingUser& user, MiscEnums::LeagueType league);
};

// Three tabs: all, the guild, the friends.
class LeagueRankingListView : public Node {
  PARTS(Tabs, tabs)
  PARTS(List, list)
  PARTS(Text, empty)

 public:
  enum class Tab { Total, Guild, Friend };
  // None: the battleship, which has points but no ranks.
  void SetRankings(const PvpTopResponse& rankings, MiscEnums::LeagueType league);

 protected:
  void Created() override;

 private:
  void ShowTab(Tab tab);
  PvpTopResponse _rankings;
  MiscEnums::LeagueType _league = {};
};

// The rewards for a place, a rank or a number of points.
struct LeagueReward {
  int RankingFrom = 0, RankingTo = 0;
  const LeagueRankModel* Rank = nullptr;
  std::string For = {};
  Contents Rewards = {};
  std::vector<bool> IsOfEvent = {};
};

class LeagueRewardListItem : public Node {
  PARTS(PlaceView, place)
  PARTS(LeagueGradeIcon, grade)
  PARTS(Text, what)
  PARTS(Many<ContentableIcon>, icons)
  PARTS(Many<Node>, eventBadges)

 public:
  void SetReward(const LeagueReward& reward);
};

// One tab of the window.
struct LeagueRewardTable {
  std::string Name, Note;
  std::vector<LeagueReward> Rewards;
};
std::vector<LeagueRewardTable> RewardsOf(MiscEnums::LeagueType league);
std::vector<LeagueRewardTable> RewardsOfBattleShip(int battleShipId);
