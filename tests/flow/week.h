// A player who comes back day after day, for so many minutes each: reads on in the story, raises cards, draws, trains,
// takes what waits, and leaves again. The client and the server are whole; only the fights are played by a computer
// player outside the battle screen. So one sees what the tables make of a day and a week.
#pragma once
#include "engine/base/date.h"
#include "game/deck/quest_formation.h"
#include "game/master/quest_rows.h"
#include "game/quest/guild_offer_model.h"
#include "game/social/friend_models.h"
#include "tests/flow/client.h"

struct Habits {
  int Minutes = 40, FirstDay = 75;
  int Hand = 3;     // how well they fight, from 2 to 5
  int Matches = 3;  // in the league, a day
  unsigned Luck = 1;
};

// What a day was like, and where it ended.
struct DayOfPlay {
  int Taps = 0;                                          // from the login until the home screen is free
  int Rank = 0, Episodes = 0, Stars = 0, TeamLevel = 0;  // episodes won, and with all medals
  int GemsEarned = 0, Gems = 0, GoldEarned = 0, Gold = 0, Cards = 0;
  std::array<int, 4> Kinds{};           // of R, R+, SR and SR+
  int Fights = 0, Lost = 0, Plain = 0;  // plain: for nothing but experience and luck
  int Raised = 0, Drawn = 0, Trained = 0, Exchanged = 0;
  int Wait = 0;     // minutes of play between two things to be glad of
  int Dark = 0;     // minutes that no lamp was left for
  int Waiting = 0;  // missions and presents that the player found after the login
  int Matches = 0, MatchesWon = 0, LeagueScore = 0, Place = 0;  // in the league
  int SeasonScore = -1;                                         // of a season that has ended
  int Said = 0, Answered = 0, GuildScore = 0;                   // in the guild: calls for help that were answered
  int Helped = 0;                                               // by a friend's fighter or a meal
  int Joys = 0, Still = 0;      // won episodes, caps, ranks, landings and ten-draws; days without any until now
  std::array<int, 6> Medals{};  // of the festival, the fireworks, the league, star pieces, coins, tickets' halves
};

class Week {
 public:
  // What client and server keep lies in the folders. The first day is `start`, in the evening.
  Week(Habits habits, std::filesystem::path data, std::filesystem::path world, DateTime start);
  ~Week();
  DayOfPlay NextDay();
  // The dialogs that answered something the player did.
  const std::vector<std::string>& Told() const { return _told; }

 private:
  using Card = std::shared_ptr<UserCharacterModel>;
  using Cards = std::vector<Card>;

  void ComeIn();
  void Play();
  void Leave();

  void TakeGifts();
  void Draw();
  void FormTeam();
  void ChoosePupils();
  void RaiseSkills();
  void Convert();
  static int MeanLevel(const Cards& cards);
  void FetchPupils();
  void Train();
  void Exchange();
  int BooksWanted(int book) const;  // besides those that are there
  void Join();
  void LiveInGuild();
  void LookAtLeague();

  enum class Mood { Careful, Brave };  // brave ones go also where the last fight was lost
  bool GoOnWithTheStory(Mood mood);
  bool BreakLimits(Mood mood);
  bool ClimbStairs();
  bool VisitEvents();
  bool FightInLeague();
  void Help(const GuildOfferModel& offer);
  void FightAgain();
  enum class Outcome { Won, Lost, Stayed };
  Outcome Fight(const QuestEpModel& episode, std::optional<LimitBreakContext> limitBreak = {});
  bool IsFeared(const QuestEpModel& episode) const;
  bool Dares(const QuestEpModel& episode, Mood mood) const;
  QuestFriendModel AskFriend(bool mustCome);
  std::vector<std::shared_ptr<UserItemModel>> ItemsFor(const LimitBreakContext* limitBreak, bool needsHelp) const;
  Cards FightersFor(const QuestEpModel& episode, const Card& companion = {}) const;
  const QuestEpModel* NextLanding() const;
  bool HasLamp(const QuestEpModel& episode);

  // Steps the game until the answer is there, and closes what opens meanwhile.
  template <class T>
  T Get(Task<T> task) {
    std::optional<T> result;
    auto& hands = App::Get<Hands>();
    hands.Run(hands.Carry(std::move(task), &result));
    WaitFor([&] { return result.has_value(); });
    return std::move(*result);
  }
  struct Hands : Manager {
    template <class T>
    Task<> Carry(Task<T> task, std::optional<T>* into) {
      *into = co_await std::move(task);
    }
  };
  void WaitFor(const std::function<bool()>& isDone);
  unsigned Luck() const;
  void Pass(int seconds);
  void Look();  // at the purse
  void BeGlad();

  Habits _habits;
  std::filesystem::path _data, _world;
  DateTime _now;
  int _day = 0;
  std::unique_ptr<Client> _there;
  std::unique_ptr<App::Scope> _scope;
  DayOfPlay _today;
  int _played = 0, _end = 0, _glad = 0;  // seconds of play
  int _still = 0;                        // days
  std::int64_t _gems = 0, _gold = 0;
  int _rank = 1;
  Cards _team, _pupils;  // those who are raised: the team, and whom the next landing asks for besides
  int _power = 0;
  std::vector<std::string> _told;
  struct Defeat {
    int Power = 0, Day = 0;  // how strong the team was
    bool WithHelp = false;
  };
  std::map<int, Defeat> _defeats;  // by episode: the last ones
  std::map<int, int> _visits;      // today, by event or episode
};
