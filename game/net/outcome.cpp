#include "game/net/outcome.h"

#include <algorithm>

#include "engine/net/http.h"
#include "game/core/collections.h"
#include "game/net/call.h"

namespace {

using enum Outcome;

// An HTTP status, or a word that some servers send as the whole body.
struct Sign {
  std::string_view Text;
  Outcome What;
  int Status;
};
constexpr Sign Signs[] = {
    {"0", Lost, Status::ConnectionFailed},          {"407", Lost, Status::ConnectionFailed},
    {"408", Lost, Status::ConnectionFailed},        {"502", Lost, Status::ConnectionFailed},
    {"504", Lost, Status::ConnectionFailed},        {"511", Lost, Status::ConnectionFailed},
    {"401", Refused, Status::LoginError},           {"403", Dismissed, Status::ForbiddenUserAccess},
    {"forceupdate", Dismissed, Status::OldVersion}, {"forcereboot", Dismissed, Status::ModifyMasterData},
    {"507", DiskFull, Status::ServerStorageError},  {"503", Closed, Status::Maintenance},
    {"maintenance", Closed, Status::Maintenance}};

struct Row {
  Outcome What;
  Next Player, MustArrive;
};
constexpr Row Table[] = {
    {Answered, Next::Return, Next::Return}, {Lost, Next::Ask, Next::Ask},          {TimedOut, Next::Ask, Next::Ask},
    {Refused, Next::Return, Next::Ask},     {Dismissed, Next::Title, Next::Title}, {DiskFull, Next::Ask, Next::Ask},
    {Failed, Next::Return, Next::Ask},      {Paused, Next::Return, Next::Ask},     {Closed, Next::Title, Next::Ask},
    {Announced, Next::Title, Next::Again},  {Outdated, Next::Title, Next::Title}};

// The game's own status, from its header; 0 when it sent none.
int CodeOf(const HttpReply& http) {
  int code = 0;
  ReadNumber(http.Header("x-orbel-error-code"), code);
  return std::max(code, 0);
}

bool IsMaintenance(int code) {
  return code == Status::Maintenance ||
         (code >= Status::BattlePartialMaintenance && code <= Status::QuestPartialMaintenance);
}

}  // namespace

Reply ReplyOf(const HttpReply& http, const std::optional<BaseDataModel>& envelope) {
  if (http.IsTimedOut) return {TimedOut};
  const int code = CodeOf(http);
  if (envelope && envelope->Maintenance) return {Announced, Status::Maintenance, "", envelope->Maintenance};
  if (code == Status::OldVersion) return {Outdated, code};
  if (code != 0) return {IsMaintenance(code) ? Paused : Answered, code, http.Body};
  const Sign* sign = FindBy(Signs, &Sign::Text, http.Body);
  if (!sign) sign = FindBy(Signs, &Sign::Text, std::to_string(http.Status));
  if (sign) return {sign->What, sign->Status};
  const bool isRedirected = http.Status / 100 == 3;
  if (isRedirected || (http.Ok() && !envelope)) return {};
  return http.Ok() ? Reply{Answered, Status::Success, http.Body} : Reply{Failed, Status::SystemError};
}

Next After(Outcome what, Caller by, bool isRepeated) {
  // A proxy may refuse once, a network everybody, and a clock may have been wrong until now. A look is itself made in
  // the background, and signs nothing.
  const bool isDoubtful =
      what == Refused || (what == Dismissed && by != Caller::Background) || (what == Lost && by == Caller::Game);
  if (isDoubtful && !isRepeated) return Next::Look;
  if (!IsByPlayer(by)) return Next::Return;
  const Row& row = *FindBy(Table, &Row::What, what);
  return by == Caller::MustArrive ? row.MustArrive : row.Player;
}
