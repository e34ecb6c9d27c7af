namespace Fenwaith.Game;

/// <summary>Shows the player for some seconds where to tap, until they have tapped there once.</summary>
public sealed class TapHereIndicator : Component, IKnown
{
    private const string Tapped = "TapRank";
    private const double SecondsShown = 7.067;

    public static TapHereIndicator? Instance => Known<TapHereIndicator>.One;

    public double StartAnimationDelay { get; init; } = 2;

    /// <summary>Animation that points at the place while its parameter "State" is 1.</summary>
    public required Motions anim { get; init; }

    private Routine? _showing;

    public void PlayAnimation()
    {
        _showing?.Stop();
        anim.Node.IsOn = false;
        _showing = Begin(Show());
    }

    private IEnumerator<Wait> Show()
    {
        yield return Wait.Seconds(StartAnimationDelay);
        if (Preferences.Text(Tapped) == "true") yield break;
        anim.Node.IsOn = true;
        anim.Set(FramePanel.STATE_NAME, 1);
        yield return Wait.Seconds(SecondsShown);
        anim.Node.IsOn = false;
    }

    public void SetAsTapped()
    {
        Preferences.Set(Tapped, "true");
        anim.Node.IsOn = false;
    }
}
