namespace Fenwaith.Game;

// Text in the garage, where players choose, buy, compare and upgrade vehicles
public static partial class UiText
{
    public static readonly Phrase Garage = new("Garage", "Гараж");
    public static readonly Phrase ChooseGarage = new("Choose a garage", "Выберите гараж");
    public static readonly Phrase MossGarage = new("Moss garage", "Зелёный гараж");
    public static readonly Phrase SteelGarage = new("Steel garage", "Стальной гараж");
    public static readonly Phrase SandGarage = new("Sand garage", "Песчаный гараж");
    public static readonly Phrase EliteGarage = new("Elite garage", "Элитный гараж");

    // Properties of a vehicle
    public static readonly Phrase HitPoints = new("Hit points", "Прочность");
    public static readonly Phrase DamagePerShot = new("Damage per shot", "Урон за выстрел");
    public static readonly Phrase ShotsPerMinute = new("Shots per minute", "Выстрелов в минуту");
    public static readonly Phrase Speed = new("Speed", "Скорость");
    public static readonly Phrase ReverseSpeed = new("Reverse speed", "Задний ход");
    public static readonly Phrase TurretRotation = new("Turret rotation", "Поворот башни");
    public static readonly Phrase SpeedWithUnit = new("{0} kph", "{0} км/ч");
    public static readonly Phrase SecondsWithUnit = new("{0} s", "{0} с");

    // Text for choosing, buying and sharing a vehicle
    public static readonly Phrase Owned = new("Owned", "Куплена");
    public static readonly Phrase SelectForBattle = new("Select for battle", "Взять в бой");
    public static readonly Phrase Selected = new("Selected", "Выбрана");
    public static readonly Phrase Buy = new("Buy", "Купить");
    public static readonly Phrase BuyPreviousFirst = new("Buy the previous vehicle first", "Сначала купите предыдущую машину");
    public static readonly Phrase GoToShop = new("Go to the shop", "В магазин");
    public static readonly Phrase Showroom = new("Showroom", "Выставочный зал");
    public static readonly Phrase VehiclePurchased = new("Congratulations! It's all yours:", "Поздравляем с покупкой!");
    public static readonly Phrase VehicleAvailable = new("This vehicle can be yours", "Эта машина может стать вашей");
    public static readonly Phrase Share = new("Share", "Поделиться");
    public static readonly Phrase Shared = new("Shared", "Опубликовано");
    public static readonly Phrase TakeScreenshot = new("Take a picture", "Сделать снимок");
    public static readonly Phrase ScreenshotSaved = new("Saved as {0}", "Снимок сохранён: {0}");

    // Text for comparing two vehicles
    public static readonly Phrase CompareVehicles = new("Compare vehicles", "Сравнить машины");
    public static readonly Phrase YourVehicle = new("Your vehicle", "Ваша машина");
    public static readonly Phrase ComparedWith = new("Compared with", "Сравнить с");
    public static readonly Phrase Done = new("Done", "Готово");

    // Text about upgrades
    public static readonly Phrase Upgrades = new("Upgrades", "Улучшения");
    public static readonly Phrase Upgrade = new("Upgrade", "Улучшить");
    public static readonly Phrase MissileLevel = new("Rocket level {0}", "Ракеты, уровень {0}");
    public static readonly Phrase ArmorLevel = new("Armor level {0}", "Броня, уровень {0}");
    public static readonly Phrase EngineLevel = new("Engine level {0}", "Двигатель, уровень {0}");
    public static readonly Phrase SensorsLevel = new("Sensors level {0}", "Сенсоры, уровень {0}");
    public static readonly Phrase OfLevelCount = new("of {0}", "из {0}");
    public static readonly Phrase Complete = new("Complete", "Завершено");
    public static readonly Phrase WeaponInUse = new("In use", "Установлена");
    public static readonly Phrase UpgradeInProgress = new("Upgrading", "Идёт улучшение");
    public static readonly Phrase UpgradeRunsOffline = new("Runs even while you're away", "Идёт, даже когда вас нет");
    public static readonly Phrase CountdownDays = new("{0}d ", "{0}д ");
    public static readonly Phrase FinishNow = new("Finish now", "Завершить сейчас");
    public static readonly Phrase ForFree = new("for free", "бесплатно");
    public static readonly Phrase FinishLevelFirst = new("Finish level {0} first", "Сначала завершите уровень {0}");
    public static readonly Phrase UnlockLevel = new("Unlock this level", "Открыть уровень");
    public static readonly Phrase LevelDescription = new("The values on the right include all {0} upgrades of this level", "Значения справа — после всех {0} улучшений этого уровня");
    public static readonly Phrase Mount = new("Equip", "Установить");
    public static readonly Phrase Remove = new("Remove", "Снять");
    public static readonly Phrase TestFireCannon = new("Test fire", "Пристрелка");
    public static readonly Phrase Spread = new("Spread", "Разброс");
    public static readonly Phrase ReloadTime = new("Reload time", "Перезарядка");
    public static readonly Phrase Rockets = new("Rockets", "Ракет");
    public static readonly Phrase HitAbsorption = new("Damage absorbed", "Поглощение урона");
    public static readonly Phrase Ricochet = new("Ricochet chance", "Шанс рикошета");
    public static readonly Phrase Burning = new("Risk of fire", "Риск пожара");
    public static readonly Phrase ViewRange = new("View range", "Дальность обзора");
    public static readonly Phrase Zoom = new("Zoom", "Увеличение");
    public static readonly Phrase VehicleRating = new("Vehicle rating", "Рейтинг машины");

    // Text about boosters
    public static readonly Phrase Boosters = new("Boosters", "Усилители");
    public static readonly Phrase YourRating = new("Vehicle rating", "Рейтинг машины");
    public static readonly Phrase RequiredRating = new("Requires a vehicle rating of {0}", "Нужен рейтинг машины от {0}");
    public static readonly Phrase BuyAndEquip = new("Buy and equip", "Купить и установить");
    public static readonly Phrase Equip = new("Equip", "Установить");
    public static readonly Phrase RemoveBooster = new("Remove booster", "Снять усилитель");
    public static readonly Phrase RefillAutomatically = new("Refill automatically", "Пополнять автоматически");
    public static readonly Phrase RefillDescription = new("Buys a new booster after each battle", "Новый усилитель после каждого боя");
}
