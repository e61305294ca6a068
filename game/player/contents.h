// A content is an amount of something: every reward and every price consists of contents. Here are their names and
// texts.
#pragma once
#include <string>
#include <vector>

#include "engine/base/record.h"
#include "game/enums/content_type.h"

struct CharacterCardModel;

struct ContentContextModel {
  RECORD((::ContentType, ContentType, "content_type"), (int, ContentId, "content_id"), (int, Amount, "content_amount"))
};
using Contents = std::vector<ContentContextModel>;
inline constexpr ContentContextModel RoomForCards{ContentType::CardFrame, 0, 0};

// A row of the master data that gives something.
template <class Row>
ContentContextModel ContentOf(const Row& row) {
  return {.ContentType = row.ContentType, .ContentId = row.ContentId, .Amount = row.ContentAmount};
}

// The texts for a content. One that the master data lack has the name of its kind.
std::string DefineNameFrom(ContentType type, int contentId);
std::string DefineShortNameFrom(ContentType type, int contentId);  // for a card only the character's name
std::string DefineDescriptionFrom(ContentType type, int contentId);
std::string DefineSecondLineFrom(ContentType type, int contentId);  // what the short name leaves out

// The number that the player has of any content: items, gold, gems, cards, titles, room for cards.
std::int64_t Owned(const ContentContextModel& content);
std::int64_t Owned(int itemId);

constexpr bool IsCard(ContentType type) { return type == ContentType::Card || type == ContentType::Contentable; }
const CharacterCardModel* CardOf(ContentType type, int contentId);  // null for anything else

// Gold and gems go to the player at once; other rewards of missions go through the present box.
bool IsPaidAtOnce(const ContentContextModel& content);

// Adds up the amounts of equal contents. They keep the order of their first entries.
Contents SumUp(const Contents& contents);
