namespace Fenwaith.Game;

/// <summary>Shows the player where to tap, for several seconds each time, until they have tapped there once.</summary>
public sealed class TapHereIndicator : Component, IRegistered
{
    private const string TappedKey = "TapRank";
    private const double SecondsShown = 7.067;

    public static TapHereIndicator? Instance => Registry<TapHereIndicator>.Newest;

    public double StartAnimationDelay { get; init; } = 2;

    /// <summary>Animation that shows where to tap. It plays while its "State" parameter is 1.</summary>
    public required Animator anim { get; init; }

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
        if (Preferences.GetText(TappedKey) == "true") yield break;
        anim.Node.IsOn = true;
        anim.Set(FramePanel.STATE_NAME, 1);
        yield return Wait.Seconds(SecondsShown);
        anim.Node.IsOn = false;
    }

    public void SetAsTapped()
    {
        Preferences.Set(TappedKey, "true");
        anim.Node.IsOn = false;
    }
}
