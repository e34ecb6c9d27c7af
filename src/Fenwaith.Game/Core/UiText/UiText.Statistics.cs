namespace Fenwaith.Game;

// Text about the player's statistics and medals
public static partial class UiText
{
    public static readonly Phrase Statistics = new("Statistics", "Статистика");
    public static readonly Phrase RankAmongPlayers = new("Rank among all players", "Место среди всех игроков");
    public static readonly Phrase Battles = new("Battles", "Бои");
    public static readonly Phrase Victories = new("Victories", "Победы");
    public static readonly Phrase VehiclesDestroyed = new("Vehicles destroyed", "Уничтожено машин");
    public static readonly Phrase Destroyer = new("Destroyer", "Разрушитель");
    public static readonly Phrase Collector = new("Collector", "Коллекционер");
    public static readonly Phrase ExecutionerCondition = new("Six kills and a victory", "Шесть фрагов и победа");
    public static readonly Phrase AceGunnerCondition = new("Most damage on your team", "Больше всего урона в команде");
    public static readonly Phrase DroneKillerCondition = new("Most kills on your team", "Больше всего фрагов в команде");
    public static readonly Phrase DefenderCondition = new("Best at defending the base", "Лучшая защита базы");
    public static readonly Phrase MedalEveryBattles = new("Every {0} battles", "За каждые {0} боёв");
    public static readonly Phrase MedalEveryVictories = new("Every {0} victories", "За каждые {0} побед");
    public static readonly Phrase MedalEveryDestroyed = new("Every {0} vehicles destroyed", "За каждые {0} уничтоженных машин");
    public static readonly Phrase MedalEveryOwned = new("Every {0} vehicles owned", "За каждые {0} машин в гараже");
    public static readonly Phrase MedalEveryDamage = new("Every {0} damage", "За каждые {0} урона");

    // Achievements. {0} is how many battles, victories, drones or levels are still needed.
    public static readonly Phrase Awards = new("Achievements", "Достижения");
    public static readonly Phrase Reward = new("Reward", "Вы получите");
    public static readonly Phrase DroneMaster = new("Drone master", "Мастер дронов");
    public static readonly Phrase SupremeOperator = new("Supreme operator", "Главный оператор");
    public static readonly Phrase DroneAce = new("Drone ace", "Ас дронов");
    public static readonly Phrase UpgradeExpert = new("Upgrade expert", "Знаток улучшений");
    public static readonly Phrase RemainingBattles = new("Play {0} more battles", "Осталось боёв: {0}");
    public static readonly Phrase RemainingVictories = new("Win {0} more battles", "Осталось побед: {0}");
    public static readonly Phrase RemainingDrones = new("Destroy {0} more enemy vehicles", "Осталось уничтожить машин: {0}");
    public static readonly Phrase RemainingLevels = new("Complete {0} more upgrade levels", "Осталось уровней улучшений: {0}");
    public static readonly Phrase NextAchievement = new("You've earned {0}! Next goal:\n{1}", "Достижение «{0}» получено! Новая цель:\n{1}");
    public static readonly Phrase AllAchievementsReached = new("Every achievement is yours", "Все достижения ваши");
    public static readonly Phrase AllAchievementsHint = new("There's nothing left to prove.", "Вам больше нечего доказывать.");
}
