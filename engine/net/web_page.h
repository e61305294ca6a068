// The text and links of a web page, without its layout.
#pragma once
#include <string>
#include <string_view>
#include <vector>

struct PageLine {
  enum Kind { Paragraph, Heading, Item, Link } Is = Paragraph;
  std::string Text;
  std::string Address;  // absolute; only links have one
};

// The lines of a page, in order. A link inside a sentence follows once more as a line of its own.
std::vector<PageLine> ReadWebPage(std::string_view html, const std::string& url);
