/*
 * Opens zip archives as bundles and hands out their assets, templates and scene texts by name. The
 * ways to open meet in one function, which takes name and stamp from the archive's comment and
 * notes the index of each entry under its loose name. A request turns kind and name into such an
 * entry, looks for it in the tables that all bundles share, and else reads the bytes and has them
 * made into an asset or a tree. Closing drops the archive; a full unload also clears the bundle's
 * part of those tables.
 */
#include "engine/assets/Bundle.h"

#include <zip.h>

#include <algorithm>
#include <cstdlib>
#include <istream>
#include <unordered_map>

#include "engine/assets/AssetKinds.h"
#include "engine/assets/SceneReader.h"
#include "engine/core/Lifecycle.h"
#include "engine/core/Log.h"
#include "engine/storage/FileTroubles.h"

namespace engine {

// Case counts, the place in the name does not: "com_data" is scrambled, "Data" is not.
bool IsScrambled(std::string_view bundleName) { return bundleName.find("data") != bundleName.npos; }

void Scramble(uint8_t* bytes, size_t count)
{
    constexpr uint8_t key = 0x5a;
    for (size_t i = 0; i < count; ++i) bytes[i] ^= key;
}

// ---- the archive

struct Bundle::Archive {
    std::vector<uint8_t> bytes;  // of a bundle that came from memory
    zip_t* zip = nullptr;
    std::string name;
    std::string stamp;                                  // differs when any asset does
    std::unordered_map<std::string, uint64_t> entries;  // by loose name

    ~Archive()
    {
        // This runs before the members go, so the zip is closed while the bytes it reads from
        // still exist.
        if (zip) zip_discard(zip);
    }
    template <class Bytes>
    Bytes Read(uint64_t index) const;
};

// In small letters and without extension, as all names are compared.
static std::string LooseName(std::string_view name)
{
    // An extension begins with a letter, so a number after the last dot stays: "coin.png" gives
    // "coin", but "v1.2" stays whole.
    const size_t dot = name.rfind('.');
    if (dot != name.npos && dot + 1 < name.size() && std::isalpha(static_cast<unsigned char>(name[dot + 1])))
        name = name.substr(0, dot);
    std::string loose(name);
    for (char& letter : loose) letter = char(std::tolower(static_cast<unsigned char>(letter)));
    return loose;
}

static std::string EntryName(std::string_view folder, std::string_view name)
{
    return std::string(folder) + "/" + LooseName(name);
}

// Splits at the first slash; further slashes belong to the name.
static std::string EntryName(std::string_view path)
{
    const size_t slash = path.find('/');
    return EntryName(path.substr(0, slash), path.substr(slash + 1));
}

[[noreturn]] static void RaiseDamaged(const std::string& bundleName)
{
    FileTroubles::Note({FileTrouble::contentDamaged});
    throw Error("bundle " + bundleName + " is damaged");
}

template <class Bytes>
Bytes Bundle::Archive::Read(uint64_t index) const
{
    zip_stat_t entry;
    // `entry` is filled only when the stat succeeds, so a failure has to end here, before its size
    // is used.
    zip_file_t* file = zip_stat_index(zip, index, 0, &entry) == 0 ? zip_fopen_index(zip, index, 0) : nullptr;
    if (!file) RaiseDamaged(name);
    Bytes read(entry.size, 0);
    const auto count = zip_fread(file, read.data(), read.size());
    // Only a read that meets the end compares the check sum.
    uint8_t beyond = 0;
    const bool b_sound = count == zip_int64_t(read.size()) && zip_fread(file, &beyond, 1) == 0;
    // The close stands first in the condition, so that the file is closed even after an unsound
    // read.
    if (zip_fclose(file) != 0 || !b_sound) RaiseDamaged(name);
    return read;
}

// ---- opening and closing

// Never destroyed: statics of other files hold bundles, and close them in an order that the linker decides.
static std::vector<const Bundle*>& openBundles = *new std::vector<const Bundle*>;

const std::vector<const Bundle*>& Bundle::Open() { return openBundles; }

// `name` is copied out of `archive`, which works because the class declares `archive` first. The
// copy still answers after Close.
Bundle::Bundle(std::unique_ptr<Archive> newArchive) : archive(std::move(newArchive)), name(archive->name)
{
    openBundles.push_back(this);
}

Bundle::~Bundle() { Close(); }

std::shared_ptr<Bundle> Bundle::FromFile(const std::string& path)
{
    // The zip library converts the date of every entry, and without this the C library asks the disk for the time
    // zone each time.
    [[maybe_unused]] static const int zoneNamed = setenv("TZ", ":/etc/localtime", false);

    auto archive = std::make_unique<Archive>();
    int error = 0;
    archive->zip = zip_open(path.c_str(), ZIP_RDONLY, &error);
    // Other failures leave `zip` null, and Opened notes them as damaged content.
    if (error == ZIP_ER_NOENT) {  // whoever asks knows whether the game can do without it
        LogError("there is no bundle in " + path);
        return nullptr;
    }
    return Opened(std::move(archive), path);
}

std::shared_ptr<Bundle> Bundle::FromBytes(std::vector<uint8_t> bytes)
{
    auto archive = std::make_unique<Archive>();
    archive->bytes = std::move(bytes);
    zip_source_t* source = zip_source_buffer_create(archive->bytes.data(), archive->bytes.size(), 0, nullptr);
    archive->zip = zip_open_from_source(source, ZIP_RDONLY, nullptr);
    // An opened archive owns the source; after a failure it is still ours to free.
    if (!archive->zip) zip_source_free(source);
    return Opened(std::move(archive), "memory");
}

std::shared_ptr<Bundle> Bundle::FromStream(std::istream& stream)
{
    std::vector<uint8_t> bytes;
    // The last, shorter read fails and yet delivers bytes, so the count decides: 5000 bytes come
    // as 4096, 904 and then 0.
    char part[4096];
    while (stream.read(part, sizeof part), stream.gcount() > 0) bytes.insert(bytes.end(), part, part + stream.gcount());
    return FromBytes(std::move(bytes));
}

std::shared_ptr<Bundle> Bundle::Opened(std::unique_ptr<Archive> archive, const std::string& from)
{
    int length = 0;
    // An archive without a comment is refused like one that did not open, since name and stamp
    // come from there.
    const char* comment = archive->zip ? zip_get_archive_comment(archive->zip, &length, 0) : nullptr;
    if (!comment) {
        FileTroubles::Note({FileTrouble::contentDamaged});
        LogError("there is no bundle in " + from);
        return nullptr;
    }

    const std::string_view title(comment, length);
    // The comment "kit 123" gives the name "kit" and the stamp "kit 123".
    archive->name = title.substr(0, title.find(' '));
    archive->stamp = title;
    for (zip_int64_t i = 0; i < zip_get_num_entries(archive->zip, 0); ++i) {
        const std::string_view path = zip_get_name(archive->zip, i, 0);
        const size_t equals = path.find('=');  // "texture/gold=texture/coin" holds the same as the other one
        // Of names that differ only in case or extension the first entry counts. What follows the
        // '=' must stand earlier in the archive, because its index is looked up here;
        // BundleWriter::Write keeps that order.
        archive->entries.emplace(EntryName(path.substr(0, equals)),
                                 equals == path.npos ? i : archive->entries[EntryName(path.substr(equals + 1))]);
    }
    return std::shared_ptr<Bundle>(new Bundle(std::move(archive)));
}

std::vector<std::string> Bundle::AssetNames() const
{
    std::vector<std::string> names;
    if (!archive) return names;
    for (zip_int64_t i = 0; i < zip_get_num_entries(archive->zip, 0); ++i) {
        const std::string path = zip_get_name(archive->zip, i, 0);
        const size_t slash = path.find('/');
        // In "texture/gold=texture/coin" the slash is at 7 and the '=' at 12, which leaves the 4
        // letters from 8 on: "gold". Without a '=' the length is huge, and substr stops at the
        // end.
        const std::string asset = path.substr(slash + 1, path.find('=') - slash - 1);
        if (std::ranges::find(names, asset) == names.end()) names.push_back(asset);  // a texture is a sprite too
    }
    return names;
}

// ---- assets

// What was taken from bundles, by stamp and entry. Whoever asks again gets the same thing.
static std::unordered_map<std::string, std::weak_ptr<Asset>> takenAssets;
// Unlike assets, these stay in their table without another holder, until Close takes them out with
// `Unload::full`.
static std::unordered_map<std::string, Ref<Object>> templates;

AssetRef<Asset> Bundle::Get(std::string_view assetName, const std::type_info& type) const
{
    if (type == typeid(Asset)) {  // whatever has that name
        for (const AssetKind& kind : AllKinds())
            if (const AssetRef<Asset> found = Get(assetName, kind)) return found;
        return nullptr;
    }
    return Get(assetName, KindOf(type));
}

AssetRef<Asset> Bundle::Get(std::string_view assetName, const AssetKind& kind) const
{
    const std::string entry = EntryName(kind.folder, assetName);
    if (!archive || !archive->entries.contains(entry)) return nullptr;

    std::weak_ptr<Asset>& taken = takenAssets[archive->stamp + entry];
    // The table does not keep assets alive: one that nobody holds any more is read again.
    if (AssetRef<Asset> asset = taken.lock()) return asset;

    AssetFile file{*this, assetName, archive->Read<std::vector<uint8_t>>(archive->entries.at(entry))};
    AssetRef<Asset> asset = kind.read(file);
    if (!asset) return nullptr;
    asset->assetName = LooseName(assetName);
    takenAssets[archive->stamp + entry] = asset;  // reading may have taken others
    return asset;
}

Ref<Object> Bundle::GetTemplate(std::string_view assetName) const
{
    const std::string entry = EntryName(templateFolder, assetName);
    if (!archive || !archive->entries.contains(entry)) return nullptr;

    Ref<Object>& known = templates[archive->stamp + entry];
    if (known) return known;
    // Building may come back here for another template, when a field names one by "template:", so
    // the table is looked up afresh afterwards.
    Object& built = BuildTree(archive->Read<std::string>(archive->entries.at(entry)));
    Lifecycle::MarkTemplate(built);
    return templates[archive->stamp + entry] = built;
}

std::vector<Ref<Object>> Bundle::Templates()
{
    std::vector<Ref<Object>> taken;
    for (const auto& entry : templates) taken.push_back(entry.second);
    return taken;
}

std::string Bundle::SceneText(std::string_view scene) const
{
    const std::string entry = EntryName(sceneFolder, scene);
    return archive && archive->entries.contains(entry) ? archive->Read<std::string>(archive->entries.at(entry)) : "";
}

// May be called again, as the destructor does; then there is no archive and nothing is left to do.
// The stamp tells which table entries are the bundle's, so the archive goes last. Assets are just
// forgotten and live on with their holders.
void Bundle::Close(Unload kind)
{
    std::erase(openBundles, this);
    if (archive && kind == Unload::full) {
        const auto isMine = [this](const auto& entry) { return entry.first.starts_with(archive->stamp); };
        std::erase_if(takenAssets, isMine);
        for (const auto& entry : templates)
            if (isMine(entry) && entry.second) entry.second->Destroy();
        std::erase_if(templates, isMine);
    }
    archive = nullptr;
}

}  // namespace engine
