namespace Fenwaith.Game;

// Texts about the player's statistics and medals
public static partial class Words
{
    public static readonly Phrase Statistics      = new("Statistics",                 "Статистика");
    public static readonly Phrase PlaceAmongAll   = new("Place among all players",    "Место среди всех игроков");
    public static readonly Phrase Battles         = new("Battles",                    "Бои");
    public static readonly Phrase Victories       = new("Victories",                  "Победы");
    public static readonly Phrase VehiclesDestroyed = new("Vehicles destroyed",       "Уничтожено машин");
    public static readonly Phrase Destroyer       = new("Destroyer",                  "Разрушитель");
    public static readonly Phrase Collector       = new("Collector",                  "Коллекционер");
    public static readonly Phrase ForExecutioner  = new("Six kills and a victory",    "Шесть фрагов и победа");
    public static readonly Phrase ForAceGunner    = new("Most damage in your team",   "Больше всех урона в команде");
    public static readonly Phrase ForDroneKiller  = new("Most kills in your team",    "Больше всех фрагов в команде");
    public static readonly Phrase ForDefender     = new("Best at defending the base", "Лучшая защита базы");
    public static readonly Phrase EveryBattles    = new("Every {0} battles",          "За каждые {0} боёв");
    public static readonly Phrase EveryVictories  = new("Every {0} victories",        "За каждые {0} побед");
    public static readonly Phrase EveryDestroyed  = new("Every {0} vehicles destroyed", "За каждые {0} уничтоженных машин");
    public static readonly Phrase EveryOwned      = new("Every {0} vehicles owned",   "За каждые {0} машин в гараже");
    public static readonly Phrase EveryDamage     = new("Every {0} damage",           "За каждые {0} урона");

    // Achievements. {0} is how many battles, victories, drones or levels are still needed.
    public static readonly Phrase Awards          = new("Achievements",               "Достижения");
    public static readonly Phrase Reward          = new("Reward",                     "Вы получите");
    public static readonly Phrase DroneMaster     = new("Drone master",               "Мастер дронов");
    public static readonly Phrase SupremeOperator = new("Supreme operator",           "Главный оператор");
    public static readonly Phrase DroneAce        = new("Drone ace",                  "Ас дронов");
    public static readonly Phrase UpgradeExpert   = new("Upgrade expert",             "Знаток улучшений");
    public static readonly Phrase BattlesToFight  = new("Participate in {0} more battles", "Проведите ещё боёв: {0}");
    public static readonly Phrase BattlesToWin    = new("Win {0} more battles",       "Одержите ещё побед: {0}");
    public static readonly Phrase DronesToDestroy = new("Destroy {0} more enemy drones", "Уничтожьте ещё дронов: {0}");
    public static readonly Phrase StagesToFinish  = new("Complete {0} more upgrade levels", "Завершите ещё уровней улучшений: {0}");
    public static readonly Phrase NextAward       = new("{0} is yours, and this is next.\n{1}", "«{0}» уже у вас, а вот следующее.\n{1}");
    public static readonly Phrase AllReached      = new("Every achievement is yours", "Все достижения ваши");
    public static readonly Phrase AllReachedText  = new("There is nothing left to prove.", "Доказывать больше нечего.");
}
