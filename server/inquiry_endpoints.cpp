// Letters to the operators. They are stored in the world.
#include "game/title/inquiry.h"
#include "server/allowance.h"
#include "server/endpoints.h"
#include "server/letters.h"

namespace {

constexpr int LongestLetter = 4000, LongestLine = 250, LettersADay = 100;

// Limits the letters of an address, because this call needs no login.
struct Post : Allowance {
  Post() : Allowance(LettersADay, std::chrono::seconds(std::chrono::days(1)) / LettersADay) {}
};

BaseDataModel Receive(CallContext& context) {
  const Letter letter{ServerDate(), context.Text("subject"), context.Text("email_address"), context.Text("text")};
  const auto isLong = [](const std::string& text, int most) { return TextLength(text) > most; };
  const int fault = isLong(letter.Address, LongestLine) || ValidateMailAddress(letter.Address)
                        ? Status::EMAIL_NOT_EXISTED
                    : letter.Subject.empty() || isLong(letter.Subject, LongestLine) ? Status::SUBJECT_NOT_EXISTED
                    : letter.Text.empty()                                           ? Status::DETAIL_NOT_EXISTED
                    : isLong(letter.Text, LongestLetter)                            ? Status::CONTACT_DETAIL_MAXED_OUT
                    : !App::Get<Post>().Take(context.From, UnixTime())              ? Status::SENDMAIL_ERROR
                                                                                    : 0;
  if (fault != 0) return context.Refuse(fault);
  context.World.Add(Letters, Format("{0:00000000}", context.World.NextNumber("letter")), letter);
  return {};
}

}  // namespace

void AddInquiryEndpoints(Endpoints& endpoints) { endpoints["title/sendEmail"] = Answers<Receive>(); }
