// Letters to those who run the game lie in the world until somebody reads them.
#include "game/title/inquiry.h"
#include "server/endpoints.h"
#include "server/letters.h"

namespace {

constexpr int NoAddress = 85000, NoText = 85001, NoSubject = 85002, TextTooLong = 85003;
constexpr int LongestLetter = 4000;

BaseDataModel Receive(Visit& visit) {
  const Letter letter{ServerDate(), visit.Text("subject"), visit.Text("email_address"), visit.Text("text")};
  const int fault = ValidateMailAddress(letter.Address)       ? NoAddress
                    : letter.Subject.empty()                  ? NoSubject
                    : letter.Text.empty()                     ? NoText
                    : TextLength(letter.Text) > LongestLetter ? TextTooLong
                                                              : 0;
  if (fault != 0) return visit.Refuse<BaseDataModel>(fault);
  visit.Server.World.Add(Letters, Format("{0:00000000}", visit.Server.World.NextNumber("letter")), letter);
  return {};
}

}  // namespace

const Endpoints& OpenEndpoints() {
  static const Endpoints all = [] {
    Endpoints endpoints = {{"title/sendEmail", Answers<Receive>()}};
    AddOpenTransferEndpoints(endpoints);
    return endpoints;
  }();
  return all;
}
