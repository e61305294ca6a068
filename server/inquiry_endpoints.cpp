// Letters to the operators. They are stored in the world.
#include "game/title/inquiry.h"
#include "server/endpoints.h"
#include "server/letters.h"

namespace {

constexpr int LongestLetter = 4000, LongestLine = 250, LettersADay = 100;

// A daily limit, because this call needs no login. Earlier letters are kept.
bool IsFull(World& world) {
  const auto last = world.Keys(Letters, {}, {}, LettersADay);
  const auto& timer = App::Get<ServerTimer>();
  return last.size() == LettersADay && timer.IsToday(timer.Parse(world.Read(Letters, last.front())->Date));
}

BaseDataModel Receive(CallContext& context) {
  const Letter letter{ServerDate(), context.Text("subject"), context.Text("email_address"), context.Text("text")};
  const auto isLong = [](const std::string& text, int most) { return TextLength(text) > most; };
  const int fault = isLong(letter.Address, LongestLine) || ValidateMailAddress(letter.Address)
                        ? Status::EMAIL_NOT_EXISTED
                    : letter.Subject.empty() || isLong(letter.Subject, LongestLine) ? Status::SUBJECT_NOT_EXISTED
                    : letter.Text.empty()                                           ? Status::DETAIL_NOT_EXISTED
                    : isLong(letter.Text, LongestLetter)                            ? Status::CONTACT_DETAIL_MAXED_OUT
                    : IsFull(context.Server.World)                                  ? Status::SENDMAIL_ERROR
                                                                                    : 0;
  if (fault != 0) return context.Refuse<BaseDataModel>(fault);
  context.Server.World.Add(Letters, Format("{0:00000000}", context.Server.World.NextNumber("letter")), letter);
  return {};
}

}  // namespace

void AddInquiryEndpoints(Endpoints& endpoints) { endpoints["title/sendEmail"] = Answers<Receive>(); }
