namespace Fenwaith.Game;

/// <summary>Introduces a button after the start of a battle: it can't be clicked at first, and then blinks.</summary>
public sealed class ButtonIntroduction
{
    private const float DelaySeconds = 4.5f; // until the large banners at the start of the battle have disappeared
    private const float BlinkSeconds = 1.4f;

    // Null if that isn't going to happen
    private double? _startTime, _blinkingEndTime;

    /// <summary>Blocks clicks on the button until the introduction begins.</summary>
    public required Node ClickBlocker { get; init; }

    /// <summary>Makes the button blink while its parameter "State" is 1.</summary>
    public required Animator BlinkingAnimator { get; init; }

    public void Schedule() => _startTime = Clock.Now + DelaySeconds;

    /// <summary>Allows clicks without an introduction.</summary>
    public void Skip() => ClickBlocker.IsOn = false;

    /// <summary>Must be called in every frame.</summary>
    /// <returns>Whether the introduction has just begun.</returns>
    public bool Update()
    {
        var hasBegun = IsDue(_startTime);
        if (hasBegun)
        {
            _startTime = null;
            ClickBlocker.IsOn = false;
            SetBlinking(isBlinking: true);
        }
        else if (IsDue(_blinkingEndTime)) SetBlinking(isBlinking: false);
        return hasBegun;
    }

    private static bool IsDue(double? time) => time != null && Clock.Now >= time;

    private void SetBlinking(bool isBlinking)
    {
        _blinkingEndTime = isBlinking ? Clock.Now + BlinkSeconds : null;
        BlinkingAnimator.Set("State", isBlinking ? 1 : 0);
    }
}
