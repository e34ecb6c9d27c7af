namespace Fenwaith.Game;

/// <summary>Shows the player where to tap, for several seconds each time, until they have tapped there once.</summary>
public sealed partial class TapHereIndicator : Component, IRegistered
{
    private const string TappedPreferenceKey = "TapRank";
    private const double DisplaySeconds = 7.067;

    private Routine? _displayRoutine;

    public static TapHereIndicator? Instance => Registry<TapHereIndicator>.NewestComponent;

    public double StartAnimationDelay { get; init; } = 2;

    /// <summary>Animation that shows where to tap. It plays while its "State" parameter is 1.</summary>
    public required Animator Animator { get; init; }

    public void PlayAnimation()
    {
        _displayRoutine?.Stop();
        Animator.Node.IsOn = false;
        _displayRoutine = Begin(Show());
    }

    private IEnumerator<Wait> Show()
    {
        yield return Wait.ForSeconds(StartAnimationDelay);
        if (Preferences.GetText(TappedPreferenceKey) == "true") yield break;
        Animator.Node.IsOn = true;
        Animator.Set(FramePanel.StateParameter, 1);
        yield return Wait.ForSeconds(DisplaySeconds);
        Animator.Node.IsOn = false;
    }

    public void SetAsTapped()
    {
        Preferences.Set(TappedPreferenceKey, "true");
        Animator.Node.IsOn = false;
    }
}
