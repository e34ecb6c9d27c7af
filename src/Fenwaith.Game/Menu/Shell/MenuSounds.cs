namespace Fenwaith.Game;

/// <summary>The menu's own sounds. Outside the menu, they aren't played.</summary>
public static class MenuSounds
{
    public static void PlayError() => Play("Audio/DynaUI/negative");
    public static void PlayPurchase() => Play("Audio/DynaUI/cash_reg");

    /// <summary>Played while a clan war is about to begin.</summary>
    public static void PlaySignal() => Play("SOUNDS/SignalNote");

    private static void Play(string path)
    {
        if (MenuManager.Instance is { } menu && Library.Find<Sound>(path) is { } sound) menu.Sound.PlayOnce(sound);
    }
}
