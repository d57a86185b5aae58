#pragma once
#include <string>
#include <string_view>

#include "engine/core/Component.h"

namespace MyGame {

// Where this player's updates come from: the servers of the region. Chosen anew with each login scene.
class MyGmaeServerPath : public engine::Component {
public:
    static std::string countyCode;    // two letters
    static std::string svrUrl;        // ends with "/"
    static std::string svrUrlBeifen;  // for when the first one is slow

    static std::string OtherThan(const std::string& address);  // the one of the two whose turn it is next
    static std::string MarkOf(const std::string& address);     // six letters of its host, for reports

    static std::string StoreURL();  // the game's page in the app store

    static bool B_DongNanYaCounty(std::string_view iso3166Code);  // South-East Asia
    static bool B_AsiaCounty(std::string_view iso3166Code);       // the rest of it
    static bool B_EURCounty(std::string_view iso3166Code);

private:
    void OnCreated() override;
    static std::string GetCountry();
    static void GetUrl_ShangXian();

    static const engine::Class<MyGmaeServerPath> listed;
};

}  // namespace MyGame
