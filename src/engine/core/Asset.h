#pragma once
#include <memory>
#include <string>

namespace engine {

// Something that content provides: a texture, a sound, a table. Held by whoever uses it, so it lives on
// when its bundle is closed.
class Asset {
public:
    virtual ~Asset() = default;
    std::string assetName;
};

template <class T>
using AssetRef = std::shared_ptr<T>;

// A bare text, such as the list of terms.
class TextAsset : public Asset {
public:
    std::string text;
};

}  // namespace engine
