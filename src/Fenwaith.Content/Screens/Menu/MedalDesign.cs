namespace Fenwaith.Content;

/// <summary>The name and the icon of a medal, and what a player has to do to win it.</summary>
/// <param name="Description">Text in which {0} stands for <paramref name="StepCount"/>.</param>
/// <param name="StepCount">How many battles, victories and so on are required for each medal.</param>
internal sealed record MedalDesign(MedalType Type, VectorIcon Icon, Phrase Name, Phrase Description, int StepCount)
{
    public static readonly ImmutableArray<MedalDesign> All =
    [
        new(MedalType.Executioner, IconSet.Skull,  UiText.Executioner, UiText.ExecutionerCondition, 1),
        new(MedalType.AceGunner,   IconSet.Scope,  UiText.AceGunner,   UiText.AceGunnerCondition,   1),
        new(MedalType.TankKiller,  IconSet.Crown,  UiText.DroneKiller, UiText.DroneKillerCondition, 1),
        new(MedalType.Defender,    IconSet.Shield, UiText.Defender,    UiText.DefenderCondition,    1),
        new(MedalType.Battles,     IconSet.Flag,   UiText.Battles,     UiText.MedalEveryBattles,    100),
        new(MedalType.Wins,        IconSet.Trophy, UiText.Victories,   UiText.MedalEveryVictories,  50),
        new(MedalType.Kills,       IconSet.Flame,  UiText.Destroyer,   UiText.MedalEveryDestroyed,  250),
        new(MedalType.TankCount,   IconSet.Garage, UiText.Collector,   UiText.MedalEveryOwned,      5),
        new(MedalType.Damage,      IconSet.Shell,  UiText.Damage,      UiText.MedalEveryDamage,     5000000),
    ];

    [ContentCheck]
    internal static IEnumerable<string> FindUnnamedMedals() => Enum.GetValues<MedalType>()
        .Except(All.Select(static medal => medal.Type))
        .Select(static type => $"The medal {type} has no name and no sign: add a row for it to {nameof(MedalDesign)}.");
}
