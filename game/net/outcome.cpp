#include "game/net/outcome.h"

#include <algorithm>
#include <array>

#include "engine/net/http.h"
#include "game/core/collections.h"
#include "game/net/call.h"

namespace {

using enum Outcome;
using enum Next;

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

// What follows, by caller. A proxy may refuse once, a network everybody, and a clock may have been wrong until now: a
// refusal counts only when it is repeated although the server is there. The look for that is made in the background.
struct Row {
  Outcome What;
  std::array<Next, 4> Follows;
};
// clang-format off
constexpr Row Table[] = {
    //          Player  MustArrive Game    Background
    {Answered,  {Return, Return,   Return, Return}},
    {Lost,      {Ask,    Ask,      Look,   Return}},
    {TimedOut,  {Ask,    Ask,      Return, Return}},
    {Refused,   {Look,   Look,     Look,   Look}},
    {Dismissed, {Look,   Look,     Look,   Return}},
    {DiskFull,  {Ask,    Ask,      Return, Return}},
    {Failed,    {Return, Ask,      Return, Return}},
    {Paused,    {Return, Ask,      Return, Return}},
    {Closed,    {Title,  Ask,      Return, Return}},
    {Announced, {Title,  Again,    Return, Return}},
    {Outdated,  {Title,  Title,    Return, Return}}};
constexpr Row Repeated[] = {
    {Lost,      {Ask,    Ask,      Return, Return}},
    {Refused,   {Return, Ask,      Return, Return}},
    {Dismissed, {Title,  Title,    Return, Return}}};
// clang-format on
static_assert(int(Caller::Background) == 3);  // the last column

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

Reply Read(const HttpReply& http, const std::optional<BaseDataModel>& envelope) {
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

}  // namespace

Reply ReplyOf(const HttpReply& http, const std::optional<BaseDataModel>& envelope, Asked asked) {
  Reply reply = Read(http, envelope);
  // The login server reports a maintenance in words, and has no other fault to tell.
  const bool isOfProxy = asked == Asked::Login ? reply.What == Failed || http.Status == 503
                                               : asked == Asked::GameUnsigned && reply.What == Refused;
  if (isOfProxy) return {};
  return reply;
}

Next After(Outcome what, Caller by, bool isRepeated) {
  const Row* row = isRepeated ? FindBy(Repeated, &Row::What, what) : nullptr;
  if (!row) row = FindBy(Table, &Row::What, what);
  return row->Follows[std::size_t(by)];
}
