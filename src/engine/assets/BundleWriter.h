#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Collects the assets of one bundle and writes its file, scrambled where the name asks for it.
// `AssetKinds.h` lists the kinds and what their bytes hold. Equal bytes are stored once.
class BundleWriter {
public:
    explicit BundleWriter(std::string bundleName) : name(std::move(bundleName)) {}

    // `b_pack` saves space at the cost of loading time.
    void Add(std::string_view kind, std::string_view assetName, std::string bytes, bool b_pack = false);

    // Raises an error when the file cannot be written.
    void Write(const std::string& path) const;

private:
    struct File {
        std::string path;
        std::string bytes;
        bool b_pack;
    };
    std::string name;
    std::vector<File> files;
};

}  // namespace engine
