using static Fenwaith.Game.MessageTopic;

namespace Fenwaith.Game;

// Messages about vehicles and money.
public static partial class SystemMessages
{
    private static readonly Phrase _goToShop = new("Go to the shop", "В магазин");

    public static readonly SystemMessage RatingInfo = new(Info, new("Rating", "Рейтинг"),
        new("A vehicle's rating grows with its tier and with each upgrade. A higher rating unlocks stronger boosters for that vehicle.", "Рейтинг машины растёт с её уровнем и с каждым улучшением. Чем выше рейтинг, тем мощнее доступные усилители."), UiText.Ok);
    public static readonly SystemMessage NoWeapon = new(MessageTopic.Weapon, new("No cannon", "Нет пушки"),
        new("This vehicle has no cannon. Do you want to fight without one?", "У этой машины нет пушки. Всё равно начать бой?"), new("Choose a cannon", "Выбрать пушку"), new("Fight anyway", "В бой без пушки"), RunsActionOnNo: true);
    public static readonly SystemMessage WeaponInUse = new(MessageTopic.Weapon, new("Move the cannon?", "Переставить пушку?"),
        new("Your {0} will be left without a cannon.", "Ваша машина {0} останется без пушки."), new("Move it", "Переставить"), new("Leave it", "Оставить"));
    public static readonly SystemMessage NotEnoughGold = new(Problem, new("Not enough gold", "Не хватает золота"),
        new("You can get more in the shop.", "Золото можно купить в магазине."), UiText.TopUp, UiText.NotNow);
    public static readonly SystemMessage NotEnoughCoins = new(Problem, new("Not enough coins", "Не хватает монет"),
        new("Earn more in battle, or get some in the shop.", "Заработайте их в бою или купите в магазине."), _goToShop, UiText.NotNow);
    public static readonly SystemMessage ExchangeAll = new(Money, new("Exchange all your gold?", "Обменять всё золото?"),
        new("You'll get {0} coins and have no gold left.", "Вы получите {0} монет. Золота не останется."), new("Exchange", "Обменять"), new("Keep it", "Оставить"));
    public static readonly SystemMessage PurchaseFailed = new(Problem, new("Nothing was bought", "Покупка не состоялась"),
        new("The store isn't responding. You haven't been charged. Please try again later.", "Магазин не отвечает. Деньги не списаны. Попробуйте позже."), UiText.Ok);
    public static readonly SystemMessage NothingToRestore = new(Good, new("Nothing is missing", "Всё на месте"),
        new("You already have all the vehicles you've bought.", "Все купленные машины уже у вас."), UiText.Ok);
    public static readonly SystemMessage BuyPremium = new(Premium, new("Earn more coins", "Зарабатывайте больше"),
        UiText.PremiumDescription, _goToShop, UiText.NotNow);
    public static readonly SystemMessage BuyElite = new(Premium, new("Elite vehicles", "Элитные машины"),
        new("Fully upgraded, with the strongest armor in their tier.", "Все улучшения и самая прочная броня на своём уровне."), _goToShop, UiText.NotNow);

    public static readonly SystemMessage Promotion = new(Gift, new("{0}", "{0}"),
        new("This is another one of our games. Would you like to take a look?", "Это ещё одна наша игра. Хотите взглянуть?"), new("Take a look", "Посмотреть"), UiText.NotNow);
}
