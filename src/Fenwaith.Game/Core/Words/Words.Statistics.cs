namespace Fenwaith.Game;

// The player's own record and his medals.
public static partial class Words
{
    public static readonly Phrase Statistics      = new("Statistics",                 "Статистика");
    public static readonly Phrase PlaceAmongAll   = new("place among all players",    "место среди всех игроков");
    public static readonly Phrase Battles         = new("Battles",                    "Бои");
    public static readonly Phrase Victories       = new("Victories",                  "Победы");
    public static readonly Phrase VehiclesDestroyed = new("Vehicles destroyed",       "Уничтожено машин");
    public static readonly Phrase Destroyer       = new("Destroyer",                  "Истребитель");
    public static readonly Phrase Collector       = new("Collector",                  "Коллекционер");
    public static readonly Phrase ForExecutioner  = new("Six destroyed and the battle won", "Шесть уничтоженных и победа");
    public static readonly Phrase ForAceGunner    = new("Most damage of your side",   "Больше всех урона в команде");
    public static readonly Phrase ForDroneKiller  = new("Most destroyed of your side", "Больше всех уничтоженных в команде");
    public static readonly Phrase ForDefender     = new("Best defence of the base",   "Лучшая защита базы");
    public static readonly Phrase EveryBattles    = new("Every {0} battles",          "За каждые {0} боёв");
    public static readonly Phrase EveryVictories  = new("Every {0} victories",        "За каждые {0} побед");
    public static readonly Phrase EveryDestroyed  = new("Every {0} vehicles destroyed", "За каждые {0} уничтоженных машин");
    public static readonly Phrase EveryBought     = new("Every {0} vehicles bought",  "За каждые {0} купленных машин");
    public static readonly Phrase EveryDamage     = new("Every {0} damage",           "За каждые {0} урона");
}
