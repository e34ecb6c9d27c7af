namespace Fenwaith.Game;

/// <summary>How strong bots are. It follows the vehicles of the players whom they meet.</summary>
public enum BotLeague { Novice, League1, League2, League3 }

/// <summary>What differs between the leagues.</summary>
public enum ParameterType
{
    Agresivity, ScatteringOfShotting, SecondsToReact, SecondsToPause, SecondsToHalt,
    DegreesInSight, RocketChance, ShieldChance, CoverChance, SecondsToRaid, EnemiesByBot, LeaguesForEnemy,
}

/// <summary>One value for each league.</summary>
public sealed record BotParameter(ParameterType Type, params float[] Values);
