#pragma once
#include <string>

#include "content/Settings.h"
#include "engine/core/Component.h"

namespace MyGame {

// Asks an outside service whether an identity number belongs to a name, and how old its owner is.
class IDCardVerification : public engine::Component {
public:
    std::string gateway = Settings::Text("identityGateway");  // its address
    std::string keyId = Settings::Text("identityKeyId");
    std::string key = Settings::Text("identityKey");  // signs what is asked

    void GoCheckWeb(const std::string& idCard, const std::string& name) { StartRoutine(GoCheckWebIE(idCard, name)); }
    static int _statusCode;  // -1: no answer yet; 0: it does; 1: it does not, or nobody could tell
    static int _age;         // years

    static std::string HMACSHA1Text(const std::string& EncryptText, const std::string& EncryptKey);

private:
    engine::Routine GoCheckWebIE(std::string idCard, std::string name);
    static void SetAge(const std::string& getRead, const std::string& date);

    static const engine::Class<IDCardVerification> listed;
};

}  // namespace MyGame
