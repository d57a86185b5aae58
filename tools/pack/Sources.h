#pragma once
#include <functional>
#include <map>
#include <pugixml.hpp>
#include <set>
#include <string>
#include <vector>

#include "engine/assets/TableFile.h"
#include "pack/Includes.h"

// What the packer gathers from the source folder before it writes anything.
namespace packer {

// One entry of a bundle. What it is made from tells whether it has changed, so that nothing is drawn or
// played without need.
struct Part {
    std::string kind;
    std::string name;
    std::string madeFrom;
    std::function<std::string()> make;  // its bytes; null: what it is made from
    bool b_pack = false;                // saves space, costs loading time
    bool b_anyThread = false;           // `make` needs neither the display nor the object tree
    std::function<void()> prepare;      // what does need them: runs before `make`, on the main thread
};

struct File {
    std::string path;    // below the source folder: "panels/kit/button.xml"
    std::string bundle;  // from its folder
    std::string name;    // without folder and extension
    std::string text;
};

struct Table {
    File file;
    const engine::TableClass* type;
    engine::TableText cells;
    std::vector<int> lines;  // of the rows in the file

    std::string Cell(size_t row, std::string_view column) const;      // empty when there is no such column
    std::string SourceOf(size_t row, std::string_view column) const;  // "tables/DataMy.csv:3, _count"
};

struct Tree {
    std::unique_ptr<pugi::xml_document> text;
    bool b_scene;
};

struct Sources {
    explicit Sources(const std::string& folder) : folder(folder), includes(folder, unread) {}

    std::string folder;
    std::vector<engine::Mistake> mistakes;
    std::vector<engine::Mistake> unread;  // in what can't be read whole: told alone, as the rest would only miss it
    Includes includes;
    std::map<std::string, std::vector<Part>> bundles;
    std::vector<Table> tables;  // to be checked when all is packed
    std::vector<Tree> trees;
    std::vector<File> animations;
    std::set<std::string> terms;
    std::vector<std::string> languages;  // the columns of the terms

    void Add(const std::string& bundle, Part part) { bundles[bundle].push_back(std::move(part)); }
    std::string ReadText(const std::string& path) const;  // below the folder; empty when it is missing
    const Table* FindTable(std::string_view name) const;  // null when there is none
    int RowsOf(std::string_view table) const;
    void Report(std::string source, std::string text) { mistakes.push_back({std::move(source), std::move(text)}); }
};

// ---- one function for each kind of source

void AddTable(Sources& sources, const File& file);
void AddTerms(Sources& sources, const File& file);
void AddWaves(Sources& sources, const File& file);
void AddPictures(Sources& sources, const File& file);

// ---- for whoever adds tables

// The cells of each line, the names of the columns first. Raises a Mistake when they can't be told apart.
std::vector<std::vector<std::string>> ReadRecords(const std::string& path, const std::string& text);
std::vector<int> LinesOf(const std::string& text);  // where each record begins; a quoted cell may run over several
void AddTableText(Sources& sources, const File& file, engine::TableText cells, std::vector<int> lines);

// ---- what can only be told when everything is there

bool CheckPlaces(Sources& sources);  // of rows, by which players own them; false when one has moved
void CheckTables(Sources& sources);
void CheckSettings(Sources& sources);
void CheckServerData(Sources& sources);
void CheckTrees(Sources& sources);
void CheckAnimations(Sources& sources);

}  // namespace packer
