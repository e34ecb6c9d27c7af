namespace Fenwaith.Platform;

/// <summary>Suppresses the prompt that Windows shows when Shift, the scope key, is pressed five times in the game.</summary>
internal static partial class StickyKeysPrompt
{
    private const uint GetStickyKeys = 0x3A, SetStickyKeys = 0x3B, UsedFlag = 1, PromptFlag = 4;

    private static StickyKeys? _savedSettings;

    private struct StickyKeys
    {
        public uint Size, Flags;
    }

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
