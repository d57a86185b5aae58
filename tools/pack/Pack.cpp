/*
 * Builds bundles from a folder of sources. Gather hands files to the functions in the folders
 * table, which add parts to the shared Sources, grouped by bundle. From the parts come a manifest
 * of what bundles need of one another and a stamp per bundle, and a bundle is made again only when
 * its stamp has changed or its file is gone. The order in Pack matters: reading must succeed
 * before bundles are written, the manifest needs the source names that GivePackedNames then
 * replaces, and the checks run with Resources set to the finished bundles.
 */
#include "pack/Pack.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <future>
#include <set>
#include <sstream>

#include "content/VersionFile.h"
#include "engine/assets/AssetKinds.h"
#include "engine/assets/BundleWriter.h"
#include "engine/assets/Resources.h"
#include "engine/audio/Synth.h"
#include "engine/core/Log.h"
#include "engine/storage/Files.h"
#include "engine/text/Hash.h"
#include "engine/text/Json.h"
#include "engine/text/Times.h"
#include "engine/text/Unicode.h"
#include "pack/Sources.h"

namespace packer {

using namespace engine;
namespace fs = std::filesystem;

// ---- the simple kinds of sources

static void AddTree(Sources& sources, const File& file, std::string kind)
{
    auto text = sources.includes.Read(file.path);
    if (!text->document_element()) return;
    // Must be worked out before kind is moved away. The part gets the text without locations,
    // while the tree kept beside it still has them.
    const bool b_scene = kind == sceneFolder;
    sources.Add(file.bundle, {std::move(kind), file.name, TextOf(text->document_element()), nullptr, true});
    sources.trees.push_back({std::move(text), b_scene});
}

static void AddTemplate(Sources& sources, const File& file) { AddTree(sources, file, std::string(templateFolder)); }

static void AddScene(Sources& sources, const File& file)
{
    File scene = file;
    scene.bundle = Resources::SceneBundle(file.name);
    AddTree(sources, scene, std::string(sceneFolder));
}

static void AddSound(Sources& sources, const File& file)
{
    // Runs later and perhaps on another thread, so it holds copies of its own. Failures become an
    // Error with the path, which WriteChanged catches when Finish asks for the bytes. The recipe
    // also goes into the stamp, so an unchanged sound need not be synthesised to see that it is
    // the same.
    const auto make = [recipe = file.text, path = file.path] {
        try {
            return PackSound(*Synthesise(recipe));
        } catch (const std::exception& error) {
            throw Error(path + ": " + error.what());
        }
    };
    sources.Add(file.bundle,
                {.kind = "sound", .name = file.name, .madeFrom = file.text, .make = make, .b_anyThread = true});
}

static void AddText(Sources& sources, const File& file) { sources.Add(file.bundle, {"text", file.name, file.text}); }

// Clips and controllers; the first element says which.
static void AddAnimation(Sources& sources, const File& file)
{
    const auto text = sources.includes.Read(file.path);
    if (!text->document_element()) return;
    sources.Add(file.bundle, {text->document_element().name(), file.name, TextOf(text->document_element())});
    sources.animations.push_back(file);
}

template <const char* kind>
static void AddPlain(Sources& sources, const File& file)
{
    sources.Add(file.bundle, {kind, file.name, file.text});
}
static constexpr char font[] = "font", material[] = "material", mixer[] = "mixer", shader[] = "shader";

static void AddNothing(Sources&, const File&) {}  // a part of others

// ---- where sources lie

namespace {
struct Folder {
    std::string_view path;
    std::string_view bundle;  // of files that lie in no folder of their own
    void (*add)(Sources& sources, const File& file);
};
}  // namespace

// Gather takes the first row whose path begins that of the file, so a row can also name a single
// file, as terms.csv does. Without the row for shapes, files there would be reported as not
// packed, though others draw on them.
static constexpr Folder folders[] = {
    {"tables/", "com_data", AddTable},
    {"waves/", "data_data_loop", AddWaves},
    {"pictures/", "", AddPictures},
    {"sounds/", "com_audio", AddSound},
    {"objects/", "objects", AddTemplate},
    {"panels/", "panels", AddTemplate},
    {"scenes/", "", AddScene},
    {"animations/", "animations", AddAnimation},
    {"materials/", "resources", AddPlain<material>},
    {"shaders/", "resources", AddPlain<shader>},
    {"fonts/", "com_language", AddPlain<font>},
    {"mixers/", "com_audio", AddPlain<mixer>},
    {"resources/", "resources", AddText},
    {"shapes/", "", AddNothing},
    {"server/", "resources", AddText},
    {"terms.csv", "resources", AddTerms},
};

std::string Sources::ReadText(const std::string& path) const
{
    std::ifstream stream(folder + "/" + path, std::ios::binary);
    std::string text(std::istreambuf_iterator<char>(stream), {});
    constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";  // spreadsheet programs begin a file with it
    if (text.starts_with(byteOrderMark)) text.erase(0, byteOrderMark.size());
    return text;
}

// "panels/kit/button.xml" belongs to the bundle "kit", "tables/DataMy.csv" to the folder's own.
static File FileAt(const Sources& sources, const std::string& path, const Folder& folder)
{
    File file{path, std::string(folder.bundle), fs::path(path).stem().string(), sources.ReadText(path)};
    // From panels/kit/small/a.xml this leaves kit/small/a.xml, and the text up to the first slash,
    // kit, becomes the bundle. A file right in the folder has no slash left and keeps the folder's
    // bundle.
    const std::string inside = path.substr(std::min(folder.path.size(), path.size()));
    if (const size_t slash = inside.find('/'); slash != inside.npos) file.bundle = inside.substr(0, slash);
    return file;
}

static void CheckJson(Sources& sources, const File& file)
{
    const auto report = [&](size_t byte, const std::string& text) {
        const auto line = std::ranges::count(file.text.substr(0, byte), '\n') + 1;
        sources.Report(file.path + ":" + std::to_string(line), text);
    };
    std::istringstream text(file.text);
    // The parser accepts a repeated key, so keys are collected here. Open objects have separate
    // sets: {"a":{"a":1}} passes, while {"a":1,"a":2} is reported at the second a.
    std::vector<std::set<std::string>> names;  // in each of the objects that are open
    const auto look = [&](int, Json::parse_event_t event, const Json& read) {
        if (event == Json::parse_event_t::object_start) names.emplace_back();
        if (event == Json::parse_event_t::object_end) names.pop_back();
        if (event == Json::parse_event_t::key && !names.back().insert(read.get<std::string>()).second)
            report(size_t(text.tellg()), "there is another " + read.get<std::string>());
        return true;
    };
    try {
        static_cast<void>(Json::parse(text, look));
    } catch (const Json::parse_error& error) {
        report(error.byte - 1, "this is no JSON");
    }
}

// A spreadsheet program that saves in another encoding breaks letters, or puts question marks in their place.
static void CheckLetters(const File& file)
{
    for (std::string_view rest = file.text; !rest.empty();) {
        const auto at = file.text.end() - long(rest.size());
        if (!rest.starts_with("???") && TakeCharacter(rest) != 0xFFFD) continue;
        const auto line = std::count(file.text.begin(), at, '\n') + 1;
        // Unlike a report, this ends Gather at the first such file. Pack catches it and writes no
        // bundle.
        throw Mistake{file.path + ":" + std::to_string(line), "has lost letters: save the file as UTF-8"};
    }
}

// Editors and spreadsheet programs leave files of their own beside those they have open.
static bool IsSource(const fs::path& path)
{
    const std::string name = path.filename().string();
    return path.extension() != ".md" && !name.starts_with('.') && !name.starts_with('~') && !name.ends_with('~');
}

static void Gather(Sources& sources)
{
    std::vector<std::string> paths;
    for (const auto& entry : fs::recursive_directory_iterator(sources.folder))
        if (entry.is_regular_file() && IsSource(entry.path()))
            paths.push_back(fs::relative(entry.path(), sources.folder).generic_string());
    // Directories are listed in no fixed order. Sorting gives the parts the same order in every
    // run, on which the stamps depend.
    std::ranges::sort(paths);

    for (const std::string& path : paths) {
        const auto folder =
            std::ranges::find_if(folders, [&](const Folder& one) { return path.starts_with(one.path); });
        if (folder == std::end(folders)) {
            sources.Report(path, "nothing is packed from here");
            continue;
        }
        const File file = FileAt(sources, path, *folder);
        CheckLetters(file);
        if (path.ends_with(".json")) CheckJson(sources, file);
        folder->add(sources, file);
    }
}

// ---- what bundles need of one another

// Wherever "bundle/asset" stands in a source.
static std::set<std::string> NamedIn(const Sources& sources, const std::string& text)
{
    std::set<std::string> named;
    for (size_t slash = text.find('/'); slash != text.npos; slash = text.find('/', slash + 1)) {
        // Walks back over letters, digits and underscores to the start of the word. In
        // icon="kit/go" that word is kit, which counts if there is a bundle of this name.
        size_t from = slash;
        while (from > 0 && (std::isalnum(static_cast<unsigned char>(text[from - 1])) || text[from - 1] == '_')) --from;
        const std::string word = text.substr(from, slash - from);
        if (sources.bundles.contains(word)) named.insert(word);
    }
    return named;
}

using Needs = std::map<std::string, std::set<std::string>>;

static void Collect(const Needs& needs, const std::string& bundle, std::vector<std::string>& list)
{
    for (const std::string& needed : needs.at(bundle)) {
        if (std::ranges::find(list, needed) != list.end()) continue;
        // What is needed goes before what needs it. If A needs B and B needs C, B goes in at index
        // 0, the inner call adds C behind it, and the rotation turns B, C into C, B. Adding B
        // before going deeper is what ends a circle.
        const size_t index = list.size();
        list.push_back(needed);  // bundles may need one another
        Collect(needs, needed, list);
        std::rotate(list.begin() + index, list.begin() + index + 1, list.end());
    }
}

static void AddManifest(Sources& sources)
{
    Needs needs;
    for (const auto& [bundle, parts] : sources.bundles)
        for (const Part& part : parts) needs[bundle].merge(NamedIn(sources, part.madeFrom));

    Json manifest;
    for (const auto& [bundle, direct] : needs) {
        std::vector<std::string> all;
        Collect(needs, bundle, all);
        // In a circle, or when a source names its own bundle, the bundle turns up in its own list.
        std::erase(all, bundle);
        std::ranges::transform(all, all.begin(), Resources::PackedName);
        if (!all.empty()) manifest[Resources::PackedName(bundle)] = all;
    }
    // The needs are the text of this part and so go into its bundle's stamp, which makes the
    // bundle new when they change.
    sources.Add("Android", {"manifest", "BundleManifest", manifest.dump(1)});
}

// ---- writing

static void GivePackedNames(Sources& sources)
{
    // The exchange empties the map first, so Add fills a new one while the loop goes through the
    // old.
    for (auto& [bundle, parts] : std::exchange(sources.bundles, {}))
        for (Part& part : parts) sources.Add(Resources::PackedName(bundle), std::move(part));
}

static std::string StampOf(const std::vector<Part>& parts)
{
    constexpr int drawing = 10;  // raise it when the same recipe gives another picture or sound
    // A text is mixed into the product of those before it, so the order of the parts counts too.
    // What make depends on must show in madeFrom, or a change to it leaves the stamp as it was.
    size_t stamp = drawing;
    for (const Part& part : parts)
        for (const std::string* text : {&part.kind, &part.name, &part.madeFrom})
            stamp = stamp * 1099511628211u ^ std::hash<std::string>()(*text);
    return std::to_string(stamp);
}

// The stamps of the bundles that a former run has written, a line each.
using Stamps = std::map<std::string, std::string>;

static Stamps ReadStamps(const std::string& path)
{
    // Without the file the map stays empty, and WriteChanged then makes all bundles. Names are
    // read up to white space and so must contain none.
    Stamps stamps;
    std::ifstream file(path);
    for (std::string bundle, stamp; file >> bundle >> stamp;) stamps[bundle] = stamp;
    return stamps;
}

// The bytes of each part, while other threads still make them.
using Unfinished = std::vector<std::future<std::string>>;

static Unfinished Begin(const std::vector<Part>& parts)
{
    Unfinished bytes;
    for (const Part& part : parts) {
        if (part.prepare) part.prepare();
        // Parts not meant for other threads are deferred: their make runs inside get, on the
        // thread that calls Finish. The tasks refer to the parts, so the vector must stay as it is
        // until their bytes have been fetched.
        bytes.push_back(std::async(part.b_anyThread ? std::launch::async : std::launch::deferred,
                                   [&part] { return part.make ? part.make() : part.madeFrom; }));
    }
    return bytes;
}

static void Finish(const std::string& bundle, std::vector<Part>& parts, Unfinished& bytes, const std::string& path)
{
    BundleWriter writer(bundle);
    for (size_t i = 0; i < parts.size(); ++i) {
        // get waits for the part and throws on what its make has thrown, so after a failure Write
        // is not reached.
        writer.Add(parts[i].kind, parts[i].name, bytes[i].get(), parts[i].b_pack);
        parts[i].make = nullptr;  // it keeps all that was drawn
        parts[i].prepare = nullptr;
    }
    writer.Write(path);
}

static int WriteChanged(Sources& sources, const std::string& to)
{
    const std::string stampFile = to + "/stamps.txt";
    const Stamps before = ReadStamps(stampFile);
    Stamps now;
    std::map<std::string, Unfinished> begun;
    // A bundle that fails is reported and loses its stamp, so the next run tries it again, while
    // the other bundles go on.
    const auto trying = [&](const std::string& bundle, auto what) {
        try {
            what();
        } catch (const Error& error) {
            sources.Report(bundle, error.what());
            now.erase(bundle);
        }
    };
    for (auto& [bundle, parts] : sources.bundles) {
        now[bundle] = StampOf(parts);
        const auto known = before.find(bundle);
        // Bundles are begun here and finished in the loop below, so that threads can work on
        // several at once. If Begin throws, begun gets no entry and the second loop passes the
        // bundle over.
        if (known == before.end() || known->second != now[bundle] || !fs::exists(to + "/" + bundle))
            trying(bundle, [&] { begun[bundle] = Begin(parts); });
    }
    int written = 0;
    for (auto& [bundle, bytes] : begun)
        trying(bundle, [&] {
            Finish(bundle, sources.bundles[bundle], bytes, to + "/" + bundle);
            ++written;
        });
    for (const auto& [bundle, stamp] : before)
        if (!sources.bundles.contains(bundle)) fs::remove(to + "/" + bundle);

    // Written last: a run that breaks off before this leaves the old stamps, so changed bundles
    // are made again.
    std::ofstream file(stampFile);
    for (const auto& [bundle, stamp] : now) file << bundle << ' ' << stamp << '\n';
    return written;
}

// The version file of these bundles. Its date changes only with them.
static void WriteVersion(const Sources& sources, const std::string& to)
{
    const Json settings = ReadJson(sources.ReadText("resources/settings.json")).value_or(Json());
    MyGame::VersionFileCfg version{.app_version = LenientText(settings, "version")};
    for (const auto& [bundle, parts] : sources.bundles) {
        const std::string path = to + "/" + bundle;
        // Length and hash come from the files on disk, so this must follow WriteChanged. Bundles
        // that were not written again are listed too.
        version.files.push_back({bundle, {Files::Length(path), MD5File(path), ""}});
    }

    const std::string path = to + "/FileCfg.json";
    const auto before = MyGame::json2Cfg(Files::Read(path).value_or(""));
    // Compared before the date is set, so the date does not count as a difference and an unchanged
    // version file is not touched.
    if (before && before->app_version == version.app_version && before->files == version.files) return;
    version.files_version = PrintTime(LocalNow(), "yyyy/MM/dd HH:mm:ss");
    Files::Write(path, PrintVersionFile(version));
}

// ---- the whole

// What is wrong in a part of the kit is told once, not for every screen that uses it.
static void ForgetRepeated(std::vector<Mistake>& mistakes)
{
    std::set<std::string> told;
    std::erase_if(mistakes, [&](const Mistake& mistake) {
        // For panels/a.xml:3, used in scenes/b.xml:7 and the same used in scenes/c.xml:9, the key
        // is panels/a.xml:3 and the text. The first of the two stays.
        return !told.insert(mistake.source.substr(0, mistake.source.find(", used in")) + mistake.text).second;
    });
}

Outcome Pack(const std::string& from, const std::string& to)
{
    fs::create_directories(to);
    Sources sources(from);
    try {
        Gather(sources);
    } catch (const Mistake& mistake) {
        sources.unread.push_back(mistake);
    }
    // Bundles made now could lack parts, so this returns before any bundle, stamp or version file
    // is written.
    if (!sources.unread.empty()) {
        ForgetRepeated(sources.unread);
        return {std::move(sources.unread), 0};
    }
    AddManifest(sources);
    GivePackedNames(sources);
    const int written = WriteChanged(sources, to);
    WriteVersion(sources, to);

    // What the checks find no longer holds the bundles back, as they are already written. The
    // outcome can therefore carry mistakes together with a number of written bundles.
    Resources::SetFolders({to});
    CheckAnimations(sources);  // before anything else has them read, as their reader complains only once
    CheckSettings(sources);
    if (CheckPlaces(sources)) {  // else whatever names a row by its number would look wrong
        CheckTables(sources);
        CheckServerData(sources);
    }
    CheckTrees(sources);
    Resources::SetFolders({});
    ForgetRepeated(sources.mistakes);
    return {std::move(sources.mistakes), written};
}

}  // namespace packer
