#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Text.h"

// What a tool is asked for on its command line. Each option is taken out as it is read, so that the plain
// words are left at the end. What can't be understood ends the tool and names the file whose head explains it
// all.
class Arguments {
public:
  Arguments(int argc, char** argv, std::string_view manual)
      : _words(argv + 1, argv + argc), _manual(manual) {}

  bool Has(std::string_view option) { return std::erase(_words, option) > 0; }
  // What stands behind the option; empty without it.
  std::string TextOf(std::string_view option) {
    auto found = std::find(_words.begin(), _words.end(), option);
    if (found == _words.end()) return {};
    if (found + 1 == _words.end()) End(*found);
    std::string text = found[1];
    _words.erase(found, found + 2);
    return text;
  }
  template <class Number>
  Number NumberOf(std::string_view option, Number otherwise) {
    const std::string text = TextOf(option);
    return text.empty() ? otherwise : Read<Number>(text);
  }

  // Once all options have been asked for.
  const std::vector<std::string>& Words() const {
    for (const std::string& word : _words) {
      if (word.starts_with("-")) End(word);
    }
    return _words;
  }
  template <class Number>
  Number NumberAt(std::size_t index, Number otherwise) const {
    return index < Words().size() ? Read<Number>(Words()[index]) : otherwise;
  }

private:
  template <class Number>
  Number Read(const std::string& text) const {
    const std::optional<double> number = engine::ParseDouble(text);
    if (!number) End(text);
    return static_cast<Number>(*number);
  }
  [[noreturn]] void End(const std::string& word) const {
    const bool isHelp = word == "--help" || word == "-h";
    if (!isHelp) fmt::print(stderr, "\"{}\" can't be understood here. ", word);
    fmt::print(stderr, "See the head of {}\n", _manual);
    std::exit(isHelp ? 0 : 2);
  }

  std::vector<std::string> _words;
  std::string_view _manual;
};
