namespace Fenwaith.Game;

/// <summary>Skill levels of bots. The vehicles of the players in a battle determine the level of its bots.</summary>
public enum BotLeague { Novice, League1, League2, League3 }

/// <summary>Abilities of bots that depend on their league. <see cref="BotRules"/> explains the values.</summary>
public enum ParameterType
{
    Agresivity, ScatteringOfShotting, SecondsToReact, SecondsToPause, SecondsToHalt,
    DegreesInSight, RocketChance, ShieldChance, CoverChance, SecondsToRaid, AverageKills, HandicapPerKill,
}

/// <summary>An ability of bots, with one value per league.</summary>
public sealed record BotParameter(ParameterType Type, params float[] LeagueValues);
