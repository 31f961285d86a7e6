#pragma once
#include "Logic/Manager.h"

// The products of the platform's store, and the way to buy one. Money is between the store and the servers: the game
// asks for a purchase and hears how it ended. What was bought comes from the game server.
class CProductManager final : public Manager<CProductManager> {
public:
    struct ProductItem {
        std::string price, currency; // as the store writes them
    };
    // Or another number.
    enum Result { Paid = 0, CannotBuy = 1, Cancelled = 3, Offline = 6, NoSubscriptions = 7 };

    Signal<> pricesChanged;
    Signal<int, int> purchaseEnded; // result, product
    Signal<int> storeEvent;         // 0: the store asks for the game's windows to close

    void init();
    void OnGameReloaded() override { requestProducts(); } // prices change, or have not come yet
    bool isPriceInfoSuc() const { return !m_products.empty(); }
    const ProductItem* getItem(int productId) const { return lookUp(m_products, productId); }
    std::string getPriceText(int productId) const;                // "0.99 EUR"; empty: it can't be bought now
    ProductItem getSum(const std::vector<int>& productIds) const; // without a price: none can be bought now
    // The amount alone, else that of the game's own table: never for a button. Empty: nobody knows it.
    std::string getPriceByProductId(int productId) const;
    bool isSupportSubscribe() const { return m_hasStore; }
    void buyProduct(int productId, int subscription = 0) const;

    void onProductLst(const std::string& list); // the store's: "id;price;currency/..."
    void reloadProductList();                   // the game's own, where the store has none
    void retBuyProduct(int result, int productId);

private:
    void requestProducts();
    bool readConfig(const std::string& list); // {"id": "currency:price", ...}
    void take(std::map<int, ProductItem> products);
    std::map<int, ProductItem> m_products; // survive a reload: the store is the device's
    bool m_hasStore = false;
    int m_requests = 0; // of the own list, since one came
};
