namespace Fenwaith.Game;

/// <summary>Brings the main menu to life: on the first start of a run and after each battle.</summary>
public sealed class StartManager : Component, IKnown
{
    static StartManager() => GameHost.Fresh += static () => OpensOptions = false;

    public static StartManager? Instance => Known<StartManager>.One;

    /// <summary>The menu was made anew because the player has chosen another language.</summary>
    public static bool OpensOptions { get; set; }

    public void RefreshMusic() => StillToCome.Tell(nameof(StartManager));
}
