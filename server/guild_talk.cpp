#include "server/guild_talk.h"

#include <algorithm>

#include "game/art/pen.h"
#include "game/core/server_timer.h"
#include "server/content.h"
#include "server/residents.h"

using namespace std::chrono_literals;

namespace {

constexpr std::chrono::minutes Pause = 50min;  // the shortest time between two conversations
constexpr int Silences = 35;                   // percent of the times at which all residents keep silent
constexpr int Remarks = 30;                    // percent of exchanges without an answer, though others are awake
constexpr int WatchHour = 21;
constexpr std::chrono::hours Memory = 14h;  // how far back new members find messages
constexpr std::size_t MostPending = 4,
                      Remembered = 12;  // Remembered: conversations that are not repeated, about half a day

enum Salt { Words = 1000, Speaker = 2000, Second = 3000, Company = 4000 };

struct TalkFile {
  GuildTalk All = ReadContent<GuildTalk>("guild_talk.json", &GuildTalk::Answers);
};

using Lines = std::vector<std::string>;

int MinuteOf(DateTime time) { return int(std::chrono::floor<std::chrono::minutes>(time.time_since_epoch()).count()); }

bool IsWithin(int from, int until, DateTime time) {
  const int hour = int(std::chrono::floor<std::chrono::hours>(time - DayOf(time)).count());
  return (hour >= from && hour < until) || hour + 24 < until;
}

const std::string& OneOf(const Lines& lines, int seed, int salt) {
  return lines[std::size_t(Pick(seed, salt, int(lines.size())))];
}

void Plan(Guild& guild, DateTime at, std::string text, const Account* speaker) {
  using enum GUILD_CHAT_TYPE;
  guild.Coming.push_back({.GuildId = guild.Facts.Id,
                          .UserCd = speaker ? speaker->UserId : "",
                          .Type = speaker ? PLAYER_POST_MESSAGE : SYSTEM_NOTICE_FREE_WORD,
                          .Value = std::move(text),
                          .PostDate = FormatDate(at, GuildChatModel::DateFormat)});
}

// Plans a conversation of two residents who are awake, or a remark of one.
void PlanExchange(Guild& guild, const Residents& awake, DateTime at) {
  const int turns = MinuteOf(at) / int(Pause.count()), seed = guild.Facts.Id * 31 + turns;
  if (awake.empty() || Pick(seed, 0, 100) < Silences) return;
  const bool isRemark = awake.size() == 1 || Pick(seed, Company, 100) < Remarks;
  std::vector<const Exchange*> fitting;
  for (const Exchange& one : GuildTalkFile().Exchanges) {
    const bool isNow = one.Until == 0 || IsWithin(one.From, one.Until, at);
    const bool isFresh = std::ranges::count(guild.Told, one.Lines.front()) == 0;
    if (isNow && isFresh && isRemark == (one.Lines.size() == 1)) fitting.push_back(&one);
  }
  if (fitting.empty()) return;
  const int first = Pick(seed, Speaker, int(awake.size()));
  const int other = (first + 1 + Pick(seed, Second, std::max(int(awake.size()) - 1, 1))) % int(awake.size());
  constexpr int Stride = 11;  // so that neighbours in the file do not follow each other
  const Lines& lines = fitting[std::size_t(turns * Stride) % fitting.size()]->Lines;
  guild.Told.push_back(lines.front());
  if (guild.Told.size() > Remembered) guild.Told.erase(guild.Told.begin());
  for (int turn = 0; const std::string& line : lines) {
    Plan(guild, at, line, awake[std::size_t(turn % 2 ? other : first)].get());
    at += std::chrono::seconds(25 + Pick(seed, ++turn, 90));
  }
}

// The nightly report on the guild's rank.
void PlanReport(World& world, Guild& guild, DateTime at) {
  const int rank = FactsOf(world, guild).Rank, before = std::exchange(guild.Rank, rank);
  const auto& talk = GuildTalkFile();
  const Lines& lines = before > 0 && rank < before ? talk.Rises : talk.Nights;
  Plan(guild, at, Format(OneOf(lines, guild.Facts.Id, MinuteOf(at)), rank, guild.Members.size()), nullptr);
}

void Deliver(World& world, Guild& guild) {
  std::ranges::stable_sort(guild.Coming, {}, &GuildChatModel::PostDate);
  const std::string now = FormatDate(Now(), GuildChatModel::DateFormat);
  const auto later = std::ranges::find_if(guild.Coming, [&](const auto& one) { return one.PostDate > now; });
  const GuildChats due(guild.Coming.begin(), later);
  guild.Coming.erase(guild.Coming.begin(), later);
  for (const GuildChatModel& one : due) {
    const bool isGone = !one.UserCd.empty() && !guild.Find(one.UserCd);
    if (!isGone) Say(world, guild, one);
  }
}

// Plans an answer by a resident who is awake, or by the first to wake up.
void PlanAnswer(World& world, Guild& guild, const Lines& lines, const std::string& name, int salt) {
  const Residents all = ResidentsIn(world, guild);
  if (all.empty() || guild.Coming.size() >= MostPending) return;
  // Counts planned messages too, so that several answers differ.
  const std::size_t number = std::size_t(guild.LastMessage) + guild.Coming.size();
  const auto turn = [&](Salt what, std::size_t count) {
    return (std::size_t(Pick(guild.Facts.Id + DayNumber(Now()), what, int(count))) + number) % count;
  };
  DateTime at = Now();
  Residents awake = AwakeAt(all, at);
  while (awake.empty() && at < Now() + 24h) awake = AwakeAt(all, at += 10min);
  if (awake.empty()) return;
  const auto& speaker = awake[turn(Speaker, awake.size())];
  at += std::chrono::seconds(std::clamp(HabitOf(*speaker).Answer / 3, 4, 60) + salt * 9);
  Plan(guild, at, Format(lines[turn(Words, lines.size())], name), speaker.get());
}

}  // namespace

const GuildTalk& GuildTalkFile() { return App::Get<TalkFile>().All; }

Residents ResidentsIn(World& world, const Guild& guild) {
  Residents all;
  for (const GuildMemberModel& member : guild.Members) {
    const auto one = world.Read(Accounts, member.UserCd);
    if (one && IsResident(*one)) all.push_back(one);
  }
  return all;
}

Residents AwakeAt(Residents all, DateTime time) {
  std::erase_if(all, [&](const auto& one) {
    const auto& hours = HabitOf(*one).Hours;
    return !IsWithin(hours.at(0), hours.at(1), time);
  });
  return all;
}

void Talk(World& world, Guild& guild) {
  const DateTime now = Now();
  DateTime at = std::max(ParseDate(guild.TalkedUntil, ServerDateFormat).value_or(DateTime()), now - Memory);
  if (at <= now) {
    const Residents all = ResidentsIn(world, guild);
    for (; at <= now; at += Pause) {
      const DateTime watch = DayOf(at) + std::chrono::hours(WatchHour);
      PlanExchange(guild, AwakeAt(all, at), at);
      if (!all.empty() && at <= watch && watch < at + Pause) PlanReport(world, guild, watch);
    }
    guild.TalkedUntil = FormatDate(at, ServerDateFormat);
  }
  if (!guild.Coming.empty()) Deliver(world, guild);
}

void Greet(World& world, Guild& guild, const Account& newcomer) {
  const auto& talk = GuildTalkFile();
  if (IsResident(newcomer)) {
    // Numbered by message, so that newcomers in a row say different things.
    Plan(guild, Now() + 20s, talk.Arrivals[std::size_t(guild.LastMessage) % talk.Arrivals.size()], &newcomer);
    return;
  }
  for (int i = 1; i <= 2; ++i) PlanAnswer(world, guild, talk.Greetings, newcomer.Info.UserName(), i);
}

void AnswerTo(World& world, Guild& guild, const Account& player, const std::string& message) {
  const auto& answers = GuildTalkFile().Answers;
  const auto isUsed = [&](const std::string& word) { return message.find(word) != message.npos; };
  const auto answer = std::ranges::find_if(
      answers, [&](const TalkAnswer& one) { return one.Words.empty() || std::ranges::any_of(one.Words, isUsed); });
  if (answer != answers.end()) PlanAnswer(world, guild, answer->Lines, player.Info.UserName(), 0);
}

void TellOfHelp(World& world, Guild& guild, const Account& caller, const Account& helper) {
  const std::string& name = caller.Info.UserName();
  Say(world, guild, GUILD_CHAT_TYPE::SYSTEM_NOTICE_FREE_WORD, "",
      Format("{0}が{1}の救援に応えました。", helper.Info.UserName(), name));
  const auto& talk = GuildTalkFile();
  const int seed = guild.LastMessage;
  if (IsResident(helper)) Plan(guild, Now() + 5s, Format(OneOf(talk.Helps, seed, Words), name), &helper);
  if (IsResident(caller))
    Plan(guild, Now() + 15s, Format(OneOf(talk.Thanks, seed, Words), helper.Info.UserName()), &caller);
}
