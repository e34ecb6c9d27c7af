namespace Fenwaith.Game;

public enum BlinkingButtonStateEnum { Red, Green, Blinking }

/// <summary>A button that is red, green, or blinks between the two.</summary>
public sealed class BlinkingButton : Component
{
    public required Node redButton { get; init; }
    public required Node greenButton { get; init; }

    /// <summary>Seconds between two changes of colour while it blinks.</summary>
    public double timeBlinking { get; init; } = 0.5;

    private double _lastSwitchTime;

    public BlinkingButtonStateEnum stateButton { get; private set; }

    public void SetState(BlinkingButtonStateEnum state)
    {
        stateButton = state;
        if (state == BlinkingButtonStateEnum.Blinking) _lastSwitchTime = Clock.Now;
        else (redButton.IsOn, greenButton.IsOn) = (state == BlinkingButtonStateEnum.Red, state == BlinkingButtonStateEnum.Green);
    }

    public override void OnFrame()
    {
        if (stateButton != BlinkingButtonStateEnum.Blinking || Clock.Now < _lastSwitchTime + timeBlinking) return;
        _lastSwitchTime = Clock.Now;
        (redButton.IsOn, greenButton.IsOn) = (!redButton.IsOn, !greenButton.IsOn);
    }
}
