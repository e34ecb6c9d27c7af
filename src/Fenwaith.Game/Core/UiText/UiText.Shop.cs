namespace Fenwaith.Game;

// Text in the shop, and messages about purchases and rewards
public static partial class UiText
{
    public static readonly Phrase Shop = new("Shop", "Магазин");
    public static readonly Phrase Premium = new("Premium", "Премиум");
    public static readonly Phrase EliteVehicles = new("Elite vehicles", "Элитные машины");
    public static readonly Phrase Bundles = new("Bundles", "Наборы");
    public static readonly Phrase GoldUnit = new("gold", "золота");
    public static readonly Phrase CoinsUnit = new("coins", "монет");
    public static readonly Phrase CoinsForAllGold = new("coins for all your gold", "монет за всё золото");
    public static readonly Phrase PremiumBattlesUnit = new("premium battles", "премиум-боёв");
    public static readonly Phrase PremiumDescription = new("Premium battles pay 50% more coins. Bonuses stay the same.", "За премиум-бой дают на 50% больше монет. Бонусы не меняются.");
    public static readonly Phrase StarterPack = new("Starter pack", "Набор новичка");
    public static readonly Phrase OperatorPack = new("Operator pack", "Набор оператора");
    public static readonly Phrase RestorePurchases = new("Restore purchases", "Восстановить покупки");
    public static readonly Phrase TopUp = new("Top up", "Докупить");
    public static readonly Phrase MissingAmount = new("{0} missing", "не хватает {0}");
    public static readonly Phrase FreeCoins = new("Free coins", "Бесплатные монеты");

    // Messages about purchases and rewards
    public static readonly Phrase ThankYou = new("Thank you!", "Спасибо!");
    public static readonly Phrase PurchaseComplete = new("Transaction complete\nItems added to your balance", "Покупка завершена\nВсё уже на вашем счёте");
    public static readonly Phrase Congratulations = new("Congratulations", "Поздравляем");
    public static readonly Phrase AchievementReward = new("Achievement complete: {0}\nItems added to your balance", "Достижение получено: {0}\nНаграда уже на вашем счёте");
    public static readonly Phrase VideoReward = new("Here's your reward for watching the video:", "Ваша награда за просмотр видео:");

    // Text shown until the game has a real store and real advertisers
    public static readonly Phrase TrialPurchase = new("Test purchase", "Тестовая покупка");
    public static readonly Phrase TrialPurchaseHint = new("You won't be charged. In a real store, this would cost {0}.", "Платить не нужно. В реальном магазине это стоило бы {0}.");
    public static readonly Phrase GetForFree = new("Get it for free", "Взять бесплатно");
    public static readonly Phrase NotNow = new("Not now", "Не сейчас");
    public static readonly Phrase Cancel = new("Cancel", "Отмена");
    public static readonly Phrase TrialVideo = new("Test video", "Тестовое видео");
    public static readonly Phrase TrialVideoHint = new("A real ad would play here. Watching is free.", "Здесь могла бы быть реклама. Просмотр бесплатный.");
    public static readonly Phrase SkipVideo = new("Skip (no reward)", "Пропустить без награды");
}
