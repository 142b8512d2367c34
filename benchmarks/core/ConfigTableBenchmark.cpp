/*
 * Compares loading a table of 50,000 tab-separated rows through ConfigDataTable with a bare
 * read-and-split of the same text. Both benchmarks write the file with MakeFile before their timed
 * loop, so only reading is measured. Rows adds two indexes to the table, one by Id and one by
 * Chapter.
 */
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <string>
#include <string_view>
#include <vector>

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"

namespace {

constexpr int RowCount = 50000;

enum class Kind { Melee, Ranged };

struct Row {
  std::string Id;
  int Chapter = 0;
  int Stage = 0;
  std::string Slots;
  float HpScale = 0;
  double Attack = 0;
  int64_t Gold = 0;
  Kind Class = Kind::Melee;
  DESCRIBED(Row)
};
DESCRIBE(Row) {
  FIELDS(Id, Chapter, Stage, Slots, HpScale, Attack, Gold, Class);
}

class Rows : public Orvo::ConfigDataTable<Row> {
protected:
  void RebuildIndex() override {
    // In MakeFile's text an Id occurs once, while 100 rows share each Chapter.
    RebuildIndexByField("Id");
    RebuildIndexByField("Chapter", true);
  }
};

std::string MakeFile() {
  std::string text = "Id\tChapter\tStage\tSlots\tHpScale\tAttack\tGold\tKind\n";
  // Row 123 becomes Enemy_123 in chapter 1, stage 23, with HpScale 2.23, Attack 153.750 and Gold
  // 1230.
  for (int i = 0; i < RowCount; ++i) {
    text += fmt::format("Enemy_{}\t{}\t{}\t1;5;9\t{:.2f}\t{:.3f}\t{}\tRanged\n", i, i / 100, i % 100,
                        1 + i * 0.01, i * 1.25, i * 10);
  }
  std::string path = (std::filesystem::temp_directory_path() / "config_table_benchmark.tsv").string();
  // The temporary stream closes at the end of this statement, so the file is complete before its
  // path is returned.
  std::ofstream(path, std::ios::binary) << text;
  return path;
}

// What any loader has to do at least: read the file and cut it into cells.
void ReadAndSplitByHand(benchmark::State& state) {
  std::string path = MakeFile();
  for (auto _ : state) {
    std::ifstream file(path);
    std::vector<std::vector<std::string>> rows;
    for (std::string line; std::getline(file, line);) {
      std::vector<std::string>& cells = rows.emplace_back();
      std::size_t start = 0;
      for (std::size_t end; (end = line.find('\t', start)) != line.npos; start = end + 1) {
        cells.push_back(line.substr(start, end - start));
      }
      // No tab follows the last cell, so the loop leaves it over.
      cells.push_back(line.substr(start));
    }
    benchmark::DoNotOptimize(rows);
  }
}
BENCHMARK(ReadAndSplitByHand)->Unit(benchmark::kMillisecond);

void LoadTable(benchmark::State& state) {
  std::string path = MakeFile();
  for (auto _ : state) {
    Rows rows;
    rows.LoadFromFilePath(path);
    if (rows.Records().Count() != RowCount) state.SkipWithError("rows are missing");
  }
}
BENCHMARK(LoadTable)->Unit(benchmark::kMillisecond);

}  // namespace
