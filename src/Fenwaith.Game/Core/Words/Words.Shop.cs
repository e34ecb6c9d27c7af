namespace Fenwaith.Game;

// The shop, and what comes of it.
public static partial class Words
{
    public static readonly Phrase Shop            = new("Shop",                       "Магазин");
    public static readonly Phrase Premium         = new("Premium",                    "Премиум");
    public static readonly Phrase EliteVehicles   = new("Elite vehicles",             "Элитные машины");
    public static readonly Phrase Bundles         = new("Bundles",                    "Наборы");
    public static readonly Phrase OfGold          = new("gold",                       "золота");
    public static readonly Phrase OfCoins         = new("coins",                      "монет");
    public static readonly Phrase ForAllGold      = new("coins for all your gold",    "монет за всё золото");
    public static readonly Phrase OfBattles       = new("premium battles",            "премиум-боёв");
    public static readonly Phrase PremiumReason   = new("A premium battle pays half as many coins again.", "За премиум-бой платят в полтора раза больше монет.");
    public static readonly Phrase StarterPack     = new("Starter pack",               "Набор новичка");
    public static readonly Phrase OperatorPack    = new("Operator pack",              "Набор оператора");
    public static readonly Phrase GetMissing      = new("Get what is missing",        "Докупить");
    public static readonly Phrase FreeCoins       = new("Free coins",                 "Бесплатные монеты");

    public static readonly Phrase ThankYou        = new("Thank you!",                 "Спасибо!");
    public static readonly Phrase PurchaseComplete = new("Your purchase is complete. This is now yours:", "Покупка завершена. Теперь это ваше:");
    public static readonly Phrase WellDone        = new("Well done!",                 "Отлично!");
    public static readonly Phrase AchievementBrings = new("Achievement reached: {0}. It brings you:", "Достижение получено: {0}. Ваша награда:");
    public static readonly Phrase VideoWatched    = new("You have watched the video. This is now yours:", "Вы посмотрели видео. Теперь это ваше:");

    // Until the game has a real store and real advertisers
    public static readonly Phrase TrialPurchase   = new("A trial purchase",           "Пробная покупка");
    public static readonly Phrase TrialPrice      = new("Nothing is charged. A real store would ask {0} for this.", "Деньги не списываются. Настоящий магазин взял бы за это {0}.");
    public static readonly Phrase TakeForFree     = new("Take it for free",           "Взять бесплатно");
    public static readonly Phrase NotNow          = new("Not now",                    "Не сейчас");
    public static readonly Phrase TrialVideo      = new("A trial video",              "Пробное видео");
    public static readonly Phrase TrialVideoReason = new("An advertiser's video would play here. Nothing is sold and nothing is charged.", "Здесь шёл бы рекламный ролик. Ничего не продаётся и не списывается.");
    public static readonly Phrase Skip            = new("Skip, without the reward",   "Пропустить без награды");
}
