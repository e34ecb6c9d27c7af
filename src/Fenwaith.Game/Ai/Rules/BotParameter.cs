namespace Fenwaith.Game;

/// <summary>Skill levels of bots. The vehicles of a battle's players determine which one applies.</summary>
public enum BotLeague { Novice, League1, League2, League3 }

/// <summary>Abilities that depend on the league. <see cref="BotRules"/> explains their values.</summary>
public enum ParameterType
{
    Agresivity, ScatteringOfShotting, SecondsToReact, SecondsToPause, SecondsToHalt,
    DegreesInSight, RocketChance, ShieldChance, CoverChance, SecondsToRaid, AverageKills, HandicapPerKill,
}

/// <summary>An ability, with one value per league.</summary>
public sealed record BotParameter(ParameterType Type, params float[] Values);
