namespace Fenwaith.Game;

// The garage: choosing, buying, comparing and upgrading.
public static partial class Words
{
    public static readonly Phrase Garage          = new("Garage",                      "Гараж");
    public static readonly Phrase ChooseGarage    = new("Choose a garage",             "Выберите гараж");
    public static readonly Phrase MossGarage      = new("Moss garage",                 "Зелёный гараж");
    public static readonly Phrase SteelGarage     = new("Steel garage",                "Стальной гараж");
    public static readonly Phrase SandGarage      = new("Sand garage",                 "Песчаный гараж");
    public static readonly Phrase EliteGarage     = new("Elite garage",                "Элитный гараж");

    // What a vehicle can do
    public static readonly Phrase HitPoints       = new("Hit points",                  "Прочность");
    public static readonly Phrase DamagePerShot   = new("Damage per shot",             "Урон за выстрел");
    public static readonly Phrase ShotsPerMinute  = new("Shots per minute",            "Выстрелов в минуту");
    public static readonly Phrase Speed           = new("Speed",                       "Скорость");
    public static readonly Phrase ReverseSpeed    = new("Reverse speed",               "Задний ход");
    public static readonly Phrase TurretTurn      = new("Turret turn",                 "Поворот башни");
    public static readonly Phrase SpeedValue      = new("{0} km/h",                    "{0} км/ч");
    public static readonly Phrase SecondsValue    = new("{0} s",                       "{0} с");
    public static readonly Phrase MetresValue     = new("{0} m",                       "{0} м");

    // What can be done with it
    public static readonly Phrase Owned           = new("Owned",                       "Куплено");
    public static readonly Phrase SelectForBattle = new("Select for battle",           "Взять в бой");
    public static readonly Phrase Buy             = new("Buy",                         "Купить");
    public static readonly Phrase BuyOneBefore    = new("Buy the one before it first", "Сначала купите предыдущую");
    public static readonly Phrase EliteInShop     = new("To the shop",                 "В магазин");
    public static readonly Phrase Showroom        = new("Showroom",                    "Выставочный зал");
    public static readonly Phrase NowYours        = new("Congratulations! This is yours:", "Поздравляем! Теперь это ваше:");
    public static readonly Phrase Share           = new("Share",                       "Поделиться");
    public static readonly Phrase Shared          = new("Shared",                      "Опубликовано");

    // Comparing
    public static readonly Phrase CompareVehicles = new("Compare vehicles",            "Сравнить машины");
    public static readonly Phrase YourVehicle     = new("Your vehicle",                "Ваша машина");
    public static readonly Phrase ComparedWith    = new("Compared with",               "Сравнение с");
    public static readonly Phrase Done            = new("Done",                        "Готово");

    // Upgrading
    public static readonly Phrase Upgrades        = new("Upgrades",                    "Улучшения");
    public static readonly Phrase Upgrade         = new("Upgrade",                     "Улучшить");
    public static readonly Phrase StageOf         = new("Stage {0} of {1}",            "Этап {0} из {1}");
    public static readonly Phrase Level           = new("Level",                       "Уровень");
    public static readonly Phrase OfLevels        = new("of {0}",                      "из {0}");
    public static readonly Phrase Complete        = new("Complete",                    "Завершено");
    public static readonly Phrase InUse           = new("In use",                      "Установлена");
    public static readonly Phrase UpgradeRunning  = new("Upgrade running",             "Идёт улучшение");
    public static readonly Phrase GoesOn          = new("Goes on while you play",      "Идёт, пока вы играете");
    public static readonly Phrase FinishNow       = new("Finish now",                  "Завершить сейчас");
    public static readonly Phrase ForFree         = new("free",                        "бесплатно");
    public static readonly Phrase FinishStage     = new("Finish stage {0} first",      "Сначала завершите этап {0}");
    public static readonly Phrase BuyStage        = new("Open this stage",             "Открыть этап");
    public static readonly Phrase Mount           = new("Mount",                       "Установить");
    public static readonly Phrase Remove          = new("Remove",                      "Снять");
    public static readonly Phrase TryIt           = new("Test fire",                   "Пристрелка");
    public static readonly Phrase Spread          = new("Spread",                      "Разброс");
    public static readonly Phrase ReloadTime      = new("Reload time",                 "Перезарядка");
    public static readonly Phrase Rockets         = new("Rockets",                     "Ракет");
    public static readonly Phrase HitAbsorption   = new("Hits absorbed",               "Поглощение урона");
    public static readonly Phrase Ricochet        = new("Ricochets",                   "Рикошеты");
    public static readonly Phrase Burning         = new("Catches fire",                "Возгорание");
    public static readonly Phrase ViewRange       = new("Sees as far as",              "Дальность обзора");
    public static readonly Phrase Zoom            = new("Zoom",                        "Увеличение");
    public static readonly Phrase VehicleRating   = new("Vehicle rating",              "Рейтинг машины");

    // Boosters
    public static readonly Phrase Boosters        = new("Boosters",                    "Усилители");
    public static readonly Phrase YourRating      = new("Your rating",                 "Ваш рейтинг");
    public static readonly Phrase OpensAtRating   = new("Opens at a rating of {0}",    "Откроется при рейтинге {0}");
    public static readonly Phrase BuyAndEquip     = new("Buy and equip",               "Купить и установить");
    public static readonly Phrase Equip           = new("Equip",                       "Установить");
    public static readonly Phrase EmptySlot       = new("Empty this slot",             "Освободить место");
    public static readonly Phrase RefillsItself   = new("Refill by itself",            "Пополнять автоматически");
    public static readonly Phrase RefillReason    = new("Buys the next piece after each battle", "Покупает следующий после каждого боя");
}
