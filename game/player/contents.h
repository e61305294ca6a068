// What every reward and every price consists of: so many of something. Here it gets its name, its text and its picture.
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

// What the player reads. A content that the master data do not know has the name of its kind.
std::string DefineNameFrom(ContentType type, int contentId);
std::string DefineShortNameFrom(ContentType type, int contentId);  // of a card only the character's name
std::string DefineDescriptionFrom(ContentType type, int contentId);
std::string DefineSecondLineFrom(ContentType type, int contentId);  // says what its short name leaves open

// How many of it the player has: items, gold and gems, cards, titles, room for cards.
std::int64_t Owned(const ContentContextModel& content);
std::int64_t Owned(int itemId);

constexpr bool IsCard(ContentType type) { return type == ContentType::Card || type == ContentType::Contentable; }
const CharacterCardModel* CardOf(ContentType type, int contentId);  // null for anything else

// Gold and gems go to the player at once; other rewards of missions go through the present box.
bool IsPaidAtOnce(const ContentContextModel& content);

// One entry for each kind of content, amounts added up, in the order in which they first stand.
Contents SumUp(const Contents& contents);
