namespace Fenwaith.Platform;

/// <summary>Maps raylib's keys to the engine's. Most have the same name.</summary>
internal static class Keys
{
    public static Dictionary<KeyboardKey, Key> FromRaylib { get; } = CreateKeyMap();

    private static Dictionary<KeyboardKey, Key> CreateKeyMap()
    {
        var keys = new Dictionary<KeyboardKey, Key>
        {
            [KeyboardKey.KpAdd] = Key.PadPlus,
            [KeyboardKey.KpSubtract] = Key.PadMinus,
            [KeyboardKey.KpMultiply] = Key.PadTimes,
            [KeyboardKey.KpDivide] = Key.PadDivide,
            [KeyboardKey.KpDecimal] = Key.PadPoint,
            [KeyboardKey.KpEnter] = Key.PadEnter,
        };
        for (var digit = 0; digit < 10; digit++)
        {
            keys[KeyboardKey.Zero + digit] = Key.Digit0 + digit;
            keys[KeyboardKey.Kp0 + digit] = Key.Pad0 + digit;
        }
        foreach (var key in Enum.GetValues<KeyboardKey>())
            if (!keys.ContainsKey(key) && Enum.TryParse<Key>(key.ToString(), out var sameKey)) keys[key] = sameKey;
        return keys;
    }
}
