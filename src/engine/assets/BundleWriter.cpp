/*
 * Gathers assets in memory and writes them as one zip file. Add just stores them; Write builds the
 * whole archive in a buffer, puts name and stamp into its comment, scrambles the bytes if the name
 * asks for it, and moves the finished file into place. Write leaves the collection as it is, so
 * more can be added and written again.
 */
#include "engine/assets/BundleWriter.h"

#include <zip.h>

#include <filesystem>
#include <fstream>
#include <map>

#include "engine/assets/Bundle.h"
#include "engine/core/Log.h"

namespace engine {

void BundleWriter::Add(std::string_view kind, std::string_view assetName, std::string bytes, bool b_pack)
{
    files.push_back({std::string(kind) + "/" + std::string(assetName), std::move(bytes), b_pack});
}

// Tells apart two states of a bundle, so that nobody gets an asset of the older one.
static uint64_t StampOf(const auto& files)
{
    uint64_t stamp = 14695981039346656037u;
    const auto mix = [&](const std::string& text) {
        for (unsigned char letter : text) stamp = (stamp ^ letter) * 1099511628211u;
        // The length marks where a text ends, so that "ab", "c" and "a", "bc" are mixed
        // differently.
        stamp = (stamp ^ text.size()) * 1099511628211u;
    };
    for (const auto& file : files) {
        mix(file.path);
        mix(file.bytes);
    }
    return stamp;
}

void BundleWriter::Write(const std::string& path) const
{
    const auto fail = [&](const char* why) { throw Error("cannot write " + path + ": " + why); };

    zip_error_t error;
    zip_error_init(&error);
    zip_source_t* target = zip_source_buffer_create(nullptr, 0, 0, &error);
    // zip_close gives up the archive's hold on the target; this second hold keeps the bytes
    // readable afterwards.
    zip_source_keep(target);
    zip_t* zip = zip_open_from_source(target, ZIP_TRUNCATE, &error);
    if (!zip) fail(zip_error_strerror(&error));

    std::map<std::string_view, const File*> written;  // by their bytes
    for (const File& file : files) {
        const auto [same, b_new] = written.emplace(file.bytes, &file);
        // A repeat is stored empty under a name that points to the first:
        // "texture/gold=texture/coin". The library does not copy the bytes and reads them as late
        // as zip_close, so `files` must stay unchanged until then.
        const std::string path = b_new ? file.path : file.path + "=" + same->second->path;
        zip_source_t* source = zip_source_buffer(zip, file.bytes.data(), b_new ? file.bytes.size() : 0, 0);
        const auto index = zip_file_add(zip, path.c_str(), source, ZIP_FL_ENC_UTF_8);
        if (index < 0) fail((path + ": " + zip_strerror(zip)).c_str());
        zip_set_file_compression(zip, index, file.b_pack ? ZIP_CM_DEFLATE : ZIP_CM_STORE, 9);
        zip_file_set_dostime(zip, index, 0, 33, 0);  // always the same: equal content gives equal files
    }
    // Bundle::Opened cuts the name off at the first space, so the name itself must have none.
    const std::string comment = name + " " + std::to_string(StampOf(files));
    zip_set_archive_comment(zip, comment.data(), comment.size());
    if (zip_close(zip) != 0) fail(zip_strerror(zip));

    zip_stat_t size;
    zip_source_stat(target, &size);
    std::vector<uint8_t> bytes(size.size);
    zip_source_open(target);
    zip_source_read(target, bytes.data(), bytes.size());
    zip_source_close(target);
    zip_source_free(target);
    if (IsScrambled(name)) Scramble(bytes.data(), bytes.size());

    // The old bundle stands until the new one is complete.
    const std::string unfinished = path + ".new";
    std::ofstream file(unfinished, std::ios::binary);
    file.write(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    // Closing flushes, so that a full disk shows in the check that follows.
    file.close();
    if (!file) fail("the disk does not take it");
    std::filesystem::rename(unfinished, path);
}

}  // namespace engine
