using System.Runtime.InteropServices;

namespace Fenwaith.Platform;

/// <summary>
/// Windows asks whether keys shall stick when Shift has been pressed five times. Here Shift is the scope, so the question would take the
/// player out of his battle. It waits while the game is in front; whoever uses such keys keeps them. Nothing of this is kept for good: after
/// a crash the question is back when the player next signs in to Windows.
/// </summary>
internal static partial class ShiftQuestion
{
    private const uint Read = 0x3A, Write = 0x3B, IsUsed = 1, IsAsked = 4;

    private static StickyKeys? _own;

    private struct StickyKeys
    {
        public uint Size, Flags;
    }

    public static void Wait(bool isInFront)
    {
        if (!OperatingSystem.IsWindows() || isInFront == _own.HasValue) return;
        var keys = _own ?? new() { Size = 8 };
        if (isInFront)
        {
            if (Ask(Read, keys.Size, ref keys, 0) == 0 || (keys.Flags & (IsUsed | IsAsked)) != IsAsked) return;
            _own = keys;
            keys.Flags &= ~IsAsked;
        }
        else _own = null;
        _ = Ask(Write, keys.Size, ref keys, 0);
    }

    [LibraryImport("user32", EntryPoint = "SystemParametersInfoW")]
    private static partial int Ask(uint what, uint size, ref StickyKeys keys, uint howLong);
}
