#include "engine/ui/BoundCall.h"

#include "engine/core/Lifecycle.h"
#include "engine/core/World.h"

namespace engine {

static Argument ReadArgument(std::string_view text, Binder& binder)
{
    text = Trimmed(text);
    int whole = 0;
    float number = 0;
    if (text.empty()) return {};
    if (text[0] == '@') return binder.FindObject(text.substr(1));
    if (text == "true" || text == "false") return text == "true";
    if (ReadNumber(text, whole)) return whole;
    if (ReadNumber(text, number)) return number;
    return std::string(text);
}

bool FieldRules<BoundCall>::Read(BoundCall& call, std::string_view text, Binder& binder)
{
    text = Trimmed(text);
    const size_t bracket = std::min(text.find('('), text.size());
    std::string_view name = text.substr(0, bracket);
    if (bracket < text.size()) {
        if (text.back() != ')') return false;
        call.argument = ReadArgument(text.substr(bracket + 1, text.size() - bracket - 2), binder);
    }
    if (const size_t colon = name.rfind(':'); colon != name.npos) {
        call.target = binder.FindObject(name.substr(0, colon));
        if (!call.target) return false;
        name.remove_prefix(colon + 1);
    }
    const size_t dot = std::min(name.find('.'), name.size());
    call.className = name.substr(0, dot);
    call.operation = name.substr(std::min(dot + 1, name.size()));

    const ClassInfo* type = FindClass(call.className);
    return type && type->Operation(call.operation);
}

std::string FieldRules<BoundCall>::Print(const BoundCall& call, std::string_view)
{
    return call.className + "." + call.operation;
}

void FieldRules<BoundCall>::Copy(const BoundCall& from, BoundCall& to)
{
    to = from;
    FieldRules<Ref<Object>>::Copy(from.target, to.target);
    if (const auto* object = std::get_if<Ref<Object>>(&from.argument))
        FieldRules<Ref<Object>>::Copy(*object, std::get<Ref<Object>>(to.argument));
}

static Component* FindOn(const Object& object, const ClassInfo* type)
{
    for (Component* component : object.Components())
        if (&component->GetClass() == type) return component;
    return nullptr;
}

static Component* FindBelow(const Object& object, const ClassInfo* type)
{
    if (Component* found = FindOn(object, type)) return found;
    for (const Object* child : object.Children())
        if (Component* found = FindBelow(*child, type)) return found;
    return nullptr;
}

static Component* FindTarget(const BoundCall& call, const Component& sender)
{
    const ClassInfo* type = FindClass(call.className);
    if (call.target) return FindOn(*call.target, type);
    for (const Object* up = sender.object.Get(); up; up = up->Parent().Get())
        if (Component* found = FindOn(*up, type)) return found;
    if (const std::vector<Component*> all = Lifecycle::AllOf(*type); all.size() == 1) return all[0];
    for (const Object* root : World::Roots())
        if (Component* found = FindBelow(*root, type)) return found;
    return nullptr;
}

void BoundCall::Run(const Component& sender, const Argument& brought) const
{
    Component* component = FindTarget(*this, sender);
    if (!component) {
        LogWarning(sender.object->GetName() + " calls " + className + "." + operation + ", which is not here");
        return;
    }
    const OperationInfo* found = component->GetClass().Operation(operation);
    const bool b_fixed = !std::holds_alternative<std::monostate>(argument);
    if (found) Guarded(&*component, operation.c_str(), [&] { found->call(*component, b_fixed ? argument : brought); });
}

}  // namespace engine
