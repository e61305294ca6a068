#include "engine/net/web_page.h"

#include <curl/curl.h>
#include <libxml/HTMLparser.h>

#include <algorithm>
#include <memory>
#include <span>

namespace {

constexpr std::string_view Unread[] = {"head", "script", "style", "noscript", "template", "svg"};
constexpr std::string_view Inline[] = {"a", "abbr", "b", "code", "em", "font", "i", "small", "span", "strong", "u"};

bool IsOneOf(std::string_view name, std::span<const std::string_view> names) {
  return std::ranges::find(names, name) != names.end();
}

std::string Complete(const std::string& address, const std::string& page) {
  const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> url(curl_url(), curl_url_cleanup);
  char* whole = nullptr;
  const bool good = curl_url_set(url.get(), CURLUPART_URL, page.c_str(), 0) == CURLUE_OK &&
                    curl_url_set(url.get(), CURLUPART_URL, address.c_str(), 0) == CURLUE_OK &&
                    curl_url_get(url.get(), CURLUPART_URL, &whole, 0) == CURLUE_OK;
  const std::string result = good ? whole : "";
  curl_free(whole);
  return result;
}

class Reader {
 public:
  explicit Reader(const std::string& url) : _url(url) {}

  void Read(const xmlNode* node) {
    for (; node; node = node->next) {
      if (node->type == XML_TEXT_NODE) Add(reinterpret_cast<const char*>(node->content));
      if (node->type == XML_ELEMENT_NODE) ReadElement(node);
    }
  }
  void EndLine() {
    while (_now.Text.ends_with(' ')) _now.Text.pop_back();
    if (_saysMore) Lines.push_back(_now);
    std::ranges::move(_links, std::back_inserter(Lines));
    _links.clear();
    _now = {};
    _saysMore = false;
  }
  std::vector<PageLine> Lines;

 private:
  void ReadElement(const xmlNode* node) {
    const std::string_view name = reinterpret_cast<const char*>(node->name);
    if (IsOneOf(name, Unread)) return;
    if (IsOneOf(name, Inline)) {
      if (name == "a") return ReadLink(node);
      return Read(node->children);
    }
    EndLine();
    if (name == "li") _now.Is = PageLine::Item;
    if (name.size() == 2 && name[0] == 'h' && name[1] >= '1' && name[1] <= '6') _now.Is = PageLine::Heading;
    Read(node->children);
    EndLine();
  }
  void ReadLink(const xmlNode* node) {
    const std::size_t start = _now.Text.size();
    const bool saysMore = _saysMore;
    Read(node->children);
    const std::unique_ptr<xmlChar, decltype(xmlFree)> address(
        xmlGetProp(node, reinterpret_cast<const xmlChar*>("href")), xmlFree);
    const std::string whole = address ? Complete(reinterpret_cast<const char*>(address.get()), _url) : "";
    std::string text = _now.Text.substr(std::min(start, _now.Text.size()));
    while (text.ends_with(' ')) text.pop_back();
    if (whole.empty() || text.empty()) return;
    _links.push_back({PageLine::Link, std::move(text), whole});
    _saysMore = saysMore;
  }
  // Any sequence of white space counts as one blank.
  void Add(std::string_view text) {
    for (const char c : text) {
      if (std::string_view(" \t\r\n").find(c) == std::string_view::npos) {
        _now.Text += c;
        _saysMore = true;
      } else if (!_now.Text.empty() && !_now.Text.ends_with(' ')) {
        _now.Text += ' ';
      }
    }
  }
  const std::string& _url;
  PageLine _now;
  bool _saysMore = false;  // the line has text outside of links
  std::vector<PageLine> _links;
};

}  // namespace

std::vector<PageLine> ReadWebPage(std::string_view html, const std::string& url) {
  const std::unique_ptr<xmlDoc, decltype(&xmlFreeDoc)> page(
      htmlReadMemory(html.data(), int(html.size()), nullptr, "UTF-8",
                     HTML_PARSE_NONET | HTML_PARSE_NOERROR | HTML_PARSE_NOWARNING | HTML_PARSE_RECOVER),
      xmlFreeDoc);
  Reader reader(url);
  if (page) reader.Read(xmlDocGetRootElement(page.get()));
  reader.EndLine();
  return reader.Lines;
}
