#pragma once
#include <deque>
#include <memory>
#include <string>
#include <typeinfo>
#include <variant>
#include <vector>

#include "engine/core/Asset.h"
#include "engine/core/Component.h"

// How scene files, copies and `./drive` reach the fields and operations of a class. A component lists
// them once, in its .cpp, as the value of its private member `static const Class<UI_Workshop> listed`:
//
//     const Class<UI_Workshop> UI_Workshop::listed =
//         Class<UI_Workshop>("UI_Workshop")
//             .Field("tx_price", &UI_Workshop::tx_price)
//             .Optional("im_mark", &UI_Workshop::im_mark)
//             .Static("me", &UI_Workshop::me)
//             .Operation("Btn_Repair", &UI_Workshop::Btn_Repair);
//
// Only what is listed is copied; every other field of a copy has its default.
namespace engine {

// Finds what a text in a scene file names. Answers none for a missing thing, and reports it.
class Binder {
public:
    virtual ~Binder() = default;
    virtual Ref<Object> FindObject(std::string_view path) = 0;
    virtual AssetRef<Asset> FindAsset(std::string_view path, const std::type_info& type) = 0;
};

// What one type of field can do. Get it with `TypeOf<F>()`.
struct FieldType {
    bool b_reference;  // binds to the descendant of the field's name when the file says nothing,
    bool b_list;       // a list of references to that descendant's children
    bool (*read)(void* field, std::string_view text, Binder& binder);  // false: cannot be read so
    std::string (*print)(const void* field, std::string_view key);     // key "" = all of it
    void (*copy)(const void* from, void* to);
    void (*begin)(void* field, const std::string& name);  // its first value, by the field's name; mostly null
};
template <class F>
const FieldType& TypeOf();

struct FieldInfo {
    std::string name;
    const FieldType* type;
    bool b_optional = false;  // may stay unbound
    void* (*locate)(void* owner, const void* member) = nullptr;
    alignas(8) char member[8] = {};
    void* In(void* owner) const { return locate(owner, member); }
    const void* In(const void* owner) const { return locate(const_cast<void*>(owner), member); }
};

// What a button, a toggle or a clip event passes on.
using Argument = std::variant<std::monostate, bool, int, float, std::string, Ref<Object>, AssetRef<Asset>>;

struct OperationInfo {
    std::string name;
    std::function<void(Component&, const Argument&)> call;
};

struct StaticInfo {
    std::string name;
    const FieldType* type;
    void* value;
    std::function<void()> reset;                // to what it was at the start of the program
    std::function<Ref<Component>()> component;  // for references such as `me`
};

struct ClassInfo {
    std::string name;  // "" for a class that was never listed
    size_t size = 0;
    Component* (*make)(void* memory) = nullptr;
    bool b_step = false, b_frame = false, b_late = false, b_contacts = false;
    bool b_namedFields = false;  // some fields take their first value from their name
    std::vector<FieldInfo> fields;
    std::vector<OperationInfo> operations;
    std::vector<StaticInfo> statics;

    const FieldInfo* Field(std::string_view fieldName) const;
    const OperationInfo* Operation(std::string_view operationName) const;

    std::deque<uint32_t> gone;        // slots whose component is dead but still readable, the oldest first
    mutable std::vector<int8_t> kin;  // answers of IsA by class number; -1: not asked yet
};

const ClassInfo* FindClass(std::string_view name);
std::string NameOfStatic(const void* value);  // "SaveManager::me"; empty when it is not listed
void ResetStatics();                          // every listed static, for a fresh test world

// The listed fields of a plain struct, such as a table row.
template <class T>
std::vector<FieldInfo>& FieldsOf()
{
    static std::vector<FieldInfo> fields;
    return fields;
}

template <class T>
class Class {
public:
    explicit Class(std::string name);

    template <class F, class Base>
    Class& Field(std::string name, F Base::*member);
    template <class F, class Base>
    Class& Optional(std::string name, F Base::*member)
    {
        Field(std::move(name), member);
        info.fields.back().b_optional = true;
        return *this;
    }
    template <class F>
    Class& Static(std::string name, F* value);
    template <class Base, class... Taken>
    Class& Operation(std::string name, void (Base::*operation)(Taken...));

private:
    ClassInfo& info;
};

// The same for plain structs: `static const auto listed = Record<TankDataClass>().Field(...)...;`
template <class T>
class Record {
public:
    template <class F>
    Record& Field(std::string name, F T::*member);
};

}  // namespace engine

#include "engine/core/Class.inl"
