// Simulates a player who comes back every day for some minutes: continues the story, raises cards, draws, trains,
// collects rewards and leaves again. Client and server are complete; only fights are computed without the battle
// screen. It shows how the tables feel over days and weeks.
#pragma once
#include "engine/base/date.h"
#include "game/deck/quest_formation.h"
#include "game/master/quest_rows.h"
#include "game/quest/guild_offer_model.h"
#include "game/social/friend_models.h"
#include "tests/flow/client.h"

struct Habits {
  int Minutes = 40, FirstDay = 75;
  int Hand = 3;     // level of the fights, from 2 to 5
  int Matches = 3;  // league matches a day
  unsigned Luck = 1;
};

// The results of a day, and the state at its end.
struct DayOfPlay {
  int Taps = 0;                                          // from the login until the home screen is free
  int Rank = 0, Episodes = 0, Stars = 0, TeamLevel = 0;  // episodes won, and episodes with all medals
  int GemsEarned = 0, Gems = 0, GoldEarned = 0, Gold = 0, Cards = 0;
  std::array<int, 4> Kinds{};           // cards of R, R+, SR and SR+
  int Fights = 0, Lost = 0, Plain = 0;  // Plain: fights that gave only experience
  int Raised = 0, Drawn = 0, Trained = 0, Exchanged = 0;
  int Wait = 0;     // longest time between two successes, in minutes of play
  int Dark = 0;     // minutes without a credit
  int Waiting = 0;  // missions and presents that were ready after the login
  int Matches = 0, MatchesWon = 0, LeagueScore = 0, Place = 0;  // of the league
  int SeasonScore = -1;                                         // of a season that has ended; -1: none
  int Said = 0, Answered = 0, GuildScore = 0;  // in the guild; Answered: calls for help that were answered
  int Helped = 0;                              // fights with a friend's card or an item
  int Joys = 0, Still = 0;  // Joys: successes, such as won episodes, limit breaks, ranks and ten draws at once; Still:
                            // days in a row without any
  std::array<int, 6> Medals{};  // of the festival, the fireworks, the league, star pieces, coins, halves of tickets
};

class Week {
 public:
  // Client and server store their data in the folders. `start` is the evening of the first day.
  Week(Habits habits, std::filesystem::path data, std::filesystem::path world, DateTime start);
  ~Week();
  DayOfPlay NextDay();
  // The dialogs that the game has shown in answer to the player.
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
  int BooksWanted(int book) const;  // how many more of this book are needed
  void Join();
  void LiveInGuild();
  void LookAtLeague();

  enum class Mood { Careful, Brave };  // brave ones repeat fights that were lost before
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

  // Runs the game until the task has its answer, and closes dialogs that open in the meantime.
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
  void Look();  // records gems and gold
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
  Cards _team, _pupils;  // _pupils: cards to be raised, which are the team and cards that the next stage requires
  int _power = 0;
  std::vector<std::string> _told;
  struct Defeat {
    int Power = 0, Day = 0;  // the team's power at that time
    bool WithHelp = false;
  };
  std::map<int, Defeat> _defeats;  // the last defeat in each episode
  std::map<int, int> _visits;      // fights of today, by event or episode
};
