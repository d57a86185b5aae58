/*
 * Plays the operators' rate update from end to end: a local web server answers the tool's request,
 * and after a restart the logged-in player must hold prices worked out from the rates in that
 * answer.
 */
#include "account/operator/ExchangeRata_API.h"
#include "account/player/SaveManager.h"
#include "engine/WebServer.h"
#include "engine/core/Object.h"
#include "play/played_game.h"

using namespace MyGame;

TEST_CASE_FIXTURE(PlayedGame, "the operators' tool brings new exchange rates to the players")
{
    std::string asked;
    const WebServer service([&](const std::string& request, const WebServer::Send& send) {
        asked = request.substr(0, request.find("\r\n"));
        const std::string rates = R"({"conversion_rates":{"USD":0.5,"EUR":0.25,"MXN":2,"BRL":1}})";
        send("HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(rates.size()) + "\r\n\r\n" + rates);
    });
    Play("until version\npress version\nuntil btn_rates");
    ExchangeRata_API& tool = *engine::World::Find("rates")->Get<ExchangeRata_API>();
    tool.service = service.Address().substr(0, service.Address().size() - 1);
    tool.key = "key";
    Play("press btn_rates\nwait 0.5\nexpect btn_rates/text = 更新完成");
    CHECK(asked == "GET /v6/key/latest/HKD HTTP/1.1");

    Play(
        "restart\nuntil version\npress version\nwait 0.2\nexpect rates/tx_time != –\n"
        "press btn_bigAnonymous\nuntil btn_accept\npress btn_accept\ngone login\nwait 1");
    // The server answered 0.5 USD for one HKD, so the entry for HKD8 is 8 × 0.5 = 4, kept as text.
    CHECK(SaveManager::me->has_exchangeRate.at("HKD8").at("USD") == "4");
}
