using System.Runtime.InteropServices;

namespace Fenwaith.Platform;

/// <summary>
/// Suppresses the question about Sticky Keys, which Windows asks when Shift is pressed five times. Here Shift is the scope, so the question
/// would interrupt the battle. It is only suppressed while the game is in front, and players who use Sticky Keys keep them. Nothing is
/// changed for good: after a crash, the question is back when the player next signs in to Windows.
/// </summary>
internal static partial class StickyKeysPrompt
{
    private const uint Read = 0x3A, Write = 0x3B, UsedFlag = 1, PromptFlag = 4;

    private static StickyKeys? _savedSettings;

    private struct StickyKeys
    {
        public uint Size, Flags;
    }

    public static void Wait(bool isInFront)
    {
        if (!OperatingSystem.IsWindows() || isInFront == _savedSettings.HasValue) return;
        var keys = _savedSettings ?? new() { Size = 8 };
        if (isInFront)
        {
            if (SystemParametersInfo(Read, keys.Size, ref keys, 0) == 0 || (keys.Flags & (UsedFlag | PromptFlag)) != PromptFlag) return;
            _savedSettings = keys;
            keys.Flags &= ~PromptFlag;
        }
        else _savedSettings = null;
        _ = SystemParametersInfo(Write, keys.Size, ref keys, 0);
    }

    [LibraryImport("user32", EntryPoint = "SystemParametersInfoW")]
    private static partial int SystemParametersInfo(uint what, uint size, ref StickyKeys keys, uint howLong);
}
