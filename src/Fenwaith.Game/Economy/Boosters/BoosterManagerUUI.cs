namespace Fenwaith.Game;

/// <summary>One vehicle's boosters.</summary>
public sealed class BoosterManagerUUI
{
    public static string DaoKey(int tankId) => $"{UserSettings.tankBoosterPrefixKey}{tankId}";
}
