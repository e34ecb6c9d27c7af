namespace Fenwaith.Platform;

/// <summary>
/// Suppresses the Sticky Keys prompt that Windows shows when Shift is pressed five times, because Shift is the scope key. Only applies
/// while the game is in front, and not for players who use Sticky Keys. Nothing is changed permanently: after a crash, the prompt is back
/// the next time the player signs in to Windows.
/// </summary>
internal static partial class StickyKeysPrompt
{
    private const uint GetStickyKeys = 0x3A, SetStickyKeys = 0x3B, UsedFlag = 1, PromptFlag = 4;

    private static StickyKeys? _savedSettings;

    private struct StickyKeys
    {
        public uint Size, Flags;
    }

    /// <summary>Suppresses the prompt while the game is in front, and restores it otherwise.</summary>
    public static void Update(bool isInFront)
    {
        if (!OperatingSystem.IsWindows() || isInFront == _savedSettings.HasValue) return;
        var keys = _savedSettings ?? new() { Size = 8 };
        if (isInFront)
        {
            if (SystemParametersInfo(GetStickyKeys, keys.Size, ref keys, 0) == 0 || (keys.Flags & (UsedFlag | PromptFlag)) != PromptFlag)
                return;
            _savedSettings = keys;
            keys.Flags &= ~PromptFlag;
        }
        else _savedSettings = null;
        _ = SystemParametersInfo(SetStickyKeys, keys.Size, ref keys, 0);
    }

    [LibraryImport("user32", EntryPoint = "SystemParametersInfoW")]
    private static partial int SystemParametersInfo(uint action, uint size, ref StickyKeys keys, uint updateFlags);
}
