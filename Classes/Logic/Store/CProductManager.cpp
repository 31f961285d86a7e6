#include "Logic/Store/CProductManager.h"

#include "App/GameFacts.h"
#include "App/PlatformImpl.h"
#include "Base/Format.h"
#include "Config/Shop.h"
#include "Engine/Java/JavaCallback.h"
#include "Logic/PlayerUser.h"

#include <sstream>

void CProductManager::init()
{
    GameFacts::singleton().productPrice = [this](int productId) { return getPriceText(productId); };
    PlatformImpl::singleton().requestProducts();
}

std::string CProductManager::getPriceText(int productId) const
{
    const ProductItem* product = getItem(productId);
    return product ? CGiftPackConfig::getPriceString(product->currency, product->price) : "";
}

void CProductManager::buyProduct(int productId, int subscription) const
{
    const std::string server = std::to_string(GetMainPlayer()->getServerId()); // where the goods go
    PlatformImpl::singleton().subscribeProduct(productId, server.c_str(), subscription);
}

void CProductManager::onProductLst(const std::string& list)
{
    std::map<int, ProductItem> products;
    std::istringstream entries(list);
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
    m_products = std::move(products);
    pricesChanged();
}

static void onProducts(const std::string& list)
{
    CProductManager::singleton().onProductLst(list);
}
static void onPurchase(int result, int productId)
{
    CProductManager::singleton().retBuyProduct(result, productId);
}
JAVA_CALLBACK(com_jniCallback, retProductList, onProducts, jni::Text)
JAVA_CALLBACK(com_jniCallback, retBuyProduct, onPurchase, jni::Int, jni::Long)
