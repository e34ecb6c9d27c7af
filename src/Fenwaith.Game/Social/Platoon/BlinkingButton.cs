namespace Fenwaith.Game;

public enum BlinkingButtonStateEnum { Red, Green, Blinking }

/// <summary>A button that is red, green, or blinks between the two.</summary>
public sealed partial class BlinkingButton : Component
{
    public required Node RedButton { get; init; }
    public required Node GreenButton { get; init; }

    /// <summary>How long each colour is shown while the button blinks.</summary>
    public double ColorSeconds { get; init; } = 0.5;

    private double _lastSwitchTime;

    public BlinkingButtonStateEnum State { get; private set; }

    public void SetState(BlinkingButtonStateEnum state)
    {
        State = state;
        if (state == BlinkingButtonStateEnum.Blinking) _lastSwitchTime = Clock.Now;
        else (RedButton.IsOn, GreenButton.IsOn) = (state == BlinkingButtonStateEnum.Red, state == BlinkingButtonStateEnum.Green);
    }

    public override void OnFrame()
    {
        if (State != BlinkingButtonStateEnum.Blinking || Clock.Now < _lastSwitchTime + ColorSeconds) return;
        _lastSwitchTime = Clock.Now;
        (RedButton.IsOn, GreenButton.IsOn) = (!RedButton.IsOn, !GreenButton.IsOn);
    }
}
