/*
 * Holds the price list of the store's products and passes purchases to the platform and their
 * results back. Prices come from the store through onProductLst or from the game's own web list
 * through reloadProductList, and both end in take(), which replaces the map and signals
 * pricesChanged. Once the store has delivered a list, m_hasStore makes readConfig refuse the web
 * list. The functions at the end carry calls from Java to the singleton.
 */
#include "Logic/Store/CProductManager.h"

#include "App/AFAppEvent.h"
#include "App/GameFacts.h"
#include "App/PlatformImpl.h"
#include "Base/Format.h"
#include "Config/Shop.h"
#include "Config/Text.h"
#include "Config/Version.h"
#include "Config/Xml/GiftPack.h"
#include "Engine/Core/Files.h"
#include "Engine/Core/Json.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/MadeHere.h"
#include "Engine/Java/JavaCallback.h"
#include "Engine/Net/HttpClient.h"
#include "Logic/PlayerUser.h"

#include <sstream>

static constexpr auto kListFile = "product.tmp";

void CProductManager::init()
{
    // Other code gets prices through this hook, which captures the manager itself, so the manager
    // must outlive its use.
    GameFacts::singleton().productPrice = [this](int productId) { return getPriceByProductId(productId); };
    requestProducts();
}

void CProductManager::requestProducts()
{
    // With prices at hand the platform is asked to refresh them; without any, loginControl decides
    // between the game's own list and a first request to the store.
    if (isPriceInfoSuc()) return PlatformImpl::singleton().reRequestProducts();
    if (CUrlConfig::singleton().getGameInfo()->loginControl) return reloadProductList();
    PlatformImpl::singleton().requestProducts();
}

std::string CProductManager::getPriceText(int productId) const
{
    const ProductItem* product = getItem(productId);
    return product ? CGiftPackConfig::getPriceString(product->currency, product->price) : "";
}

CProductManager::ProductItem CProductManager::getSum(const std::vector<int>& productIds) const
{
    double sum = 0;
    std::string currency;
    // Unknown ids are left out of the sum, and the currency is that of the last product found, so
    // the ids should share one currency.
    for (const int id : productIds)
        if (const ProductItem* product = getItem(id)) {
            sum += double(CGiftPackConfig::getPrice(product->price));
            currency = product->currency;
        }
    // Rounding to whole cents removes the noise of floating point: three times 0.99 gives 297, not
    // a little less.
    const int64_t cents = std::llround(sum * 100);
    std::string amount = getFormatCount(cents / 100);
    // Adding 100 keeps the leading zero: for 1205 cents the rest is 5, 105 becomes ".05", and that
    // follows the 12.
    if (cents % 100)
        amount += std::to_string(100 + cents % 100).replace(0, 1, "."); // many currencies have none
    return cents ? ProductItem{amount, currency} : ProductItem();
}

std::string CProductManager::getPriceByProductId(int productId) const
{
    const ProductItem* product = getItem(productId);
    // The store's text wins if it reads as a positive price. Otherwise the first gift with this
    // product id and a positive price in the table serves, without a currency.
    if (product && CGiftPackConfig::getPrice(product->price) > 0) return product->price;
    for (const auto& pack : CPackageShopConfig::singleton().getAllConfig())
        for (const auto& gift : pack.smallGifts)
            if (const auto* row = Shop_giftXml::singleton().getCellByKey(gift.smallGiftId);
                gift.productId == productId && row && row->Price > 0)
                return (std::ostringstream() << row->Price).str();
    return {};
}

void CProductManager::buyProduct(int productId, int subscription) const
{
    const std::string server = std::to_string(GetMainPlayer()->getServerId()); // where the goods go
    PlatformImpl::singleton().subscribeProduct(productId, server.c_str(), subscription);
    // Tracked only for a product in the list, though the purchase itself is passed on in either
    // case.
    if (getItem(productId)) AFAppEvent::singleton().InitiateCheckout(productId);
}

void CProductManager::retBuyProduct(int result, int productId)
{
    logLine("CProductManager result: %d,%d", result, productId);
    if (result == Paid && getItem(productId)) AFAppEvent::singleton().PurchaseFinish(productId);
    // Sent for every result, also for a failed or cancelled purchase, so that whoever waits for
    // the end hears of it.
    purchaseEnded(result, productId);
}

void CProductManager::onProductLst(const std::string& list)
{
    std::map<int, ProductItem> products;
    std::istringstream entries(list);
    // An entry needs a positive id and exactly three fields: "12;0.99;EUR" is taken, while
    // "12;0.99" and "12;0.99;EUR;x" are skipped without losing the others. If an id comes twice,
    // the later entry stays.
    for (std::string entry; std::getline(entries, entry, '/');) {
        std::istringstream in(entry);
        std::string id, more;
        ProductItem product;
        if (std::getline(in, id, ';') && std::getline(in, product.price, ';') &&
            std::getline(in, product.currency, ';') && !std::getline(in, more, ';') &&
            std::atoi(id.c_str()) > 0)
            products[std::atoi(id.c_str())] = product;
    }
    if (products.empty()) return; // the prices we know are better than none
    m_hasStore = true;
    take(std::move(products));
}

void CProductManager::take(std::map<int, ProductItem> products)
{
    // The whole map is replaced, so a pointer from getItem must not be kept across this call.
    m_products = std::move(products);
    pricesChanged();
}

void CProductManager::reloadProductList()
{
    constexpr int kMostRequests = 4;
    const auto& addresses = CUrlConfig::singleton();
    if (addresses.getProductUrl().empty()) return;
    // Calls with the counter at 0, 1, 2 and 3 send a request; the fifth finds 4, starts the count
    // anew and reads the saved file instead. This ends the chain of retries that a failed answer
    // sets off below.
    if (m_requests++ == kMostRequests) { // then the last one that came
        m_requests = 0;
        const Files& files = Files::singleton();
        readConfig(files.readText(files.getWritablePath(kListFile)));
        return;
    }
    HttpClient::singleton().send({
        .address = fillText(addresses.getProductUrl(), {addresses.getLocalGameInfo()->gameIdText}),
        .done =
            [this](const HttpResponse& response) {
                if (!response.ok || response.body.empty()) return reloadProductList();
                m_requests = 0;
                // Saved only after readConfig has accepted it, so an unusable answer doesn't
                // overwrite the last good copy.
                if (readConfig(response.body)) Files::singleton().write(kListFile, response.body);
            },
    });
}

bool CProductManager::readConfig(const std::string& list)
{
    const Json::Value entries = parseJson(list);
    if (m_hasStore || !entries.isObject()) return false; // the store knows better
    std::map<int, ProductItem> products;
    for (const auto& id : entries.getMemberNames()) {
        if (!entries[id].isString() || std::atoi(id.c_str()) <= 0) continue;
        std::istringstream in(entries[id].asString());
        ProductItem product;
        // The currency comes first here, unlike in the store's list: "EUR:0.99". Text after a
        // second colon is ignored.
        if (std::getline(in, product.currency, ':') && std::getline(in, product.price, ':'))
            products[std::atoi(id.c_str())] = product;
    }
    if (products.empty()) return false;
    take(std::move(products));
    return true;
}

// The Java callbacks take plain functions, so these few forward to the singleton's methods and
// signals.
static void onProducts(const std::string& list)
{
    CProductManager::singleton().onProductLst(list);
}
static void onWebList()
{
    CProductManager::singleton().reloadProductList();
}
static void onPurchase(int result, int productId)
{
    CProductManager::singleton().retBuyProduct(result, productId);
}
static void onStoreEvent(int event)
{
    CProductManager::singleton().storeEvent(event);
}
JAVA_CALLBACK(com_jniCallback, retProductList, onProducts, jni::Text)
JAVA_CALLBACK(com_jniCallback, requestItemsByWeb, onWebList)
JAVA_CALLBACK(com_jniCallback, retBuyProduct, onPurchase, jni::Int, jni::Long)
JAVA_CALLBACK(com_jniCallback, retEventCall, onStoreEvent, jni::Int)

MADE_HERE(CProductManager);
