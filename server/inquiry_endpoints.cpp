// Letters to those who run the game lie in the world until somebody reads them.
#include "game/title/inquiry.h"
#include "server/endpoints.h"
#include "server/letters.h"

namespace {

constexpr int LongestLetter = 4000;

BaseDataModel Receive(Visit& visit) {
  const Letter letter{ServerDate(), visit.Text("subject"), visit.Text("email_address"), visit.Text("text")};
  const int fault = ValidateMailAddress(letter.Address)       ? Status::EMAIL_NOT_EXISTED
                    : letter.Subject.empty()                  ? Status::SUBJECT_NOT_EXISTED
                    : letter.Text.empty()                     ? Status::DETAIL_NOT_EXISTED
                    : TextLength(letter.Text) > LongestLetter ? Status::CONTACT_DETAIL_MAXED_OUT
                                                              : 0;
  if (fault != 0) return visit.Refuse<BaseDataModel>(fault);
  visit.Server.World.Add(Letters, Format("{0:00000000}", visit.Server.World.NextNumber("letter")), letter);
  return {};
}

}  // namespace

void AddInquiryEndpoints(Endpoints& endpoints) { endpoints["title/sendEmail"] = Answers<Receive>(); }
