namespace Fenwaith.Game;

/// <summary>Clears everything that the game remembers about a player when another one signs in on this machine.</summary>
internal static class PlayerData
{
    private static Action? _clear;

    /// <summary>Registers an action that clears data of the current player. It also runs whenever the game starts.</summary>
    public static void RegisterReset(Action clearData)
    {
        _clear += clearData;
        GameHost.GameStarting += clearData;
    }

    public static void Clear() => _clear?.Invoke();
}
