namespace Fenwaith.Content;

/// <summary>Repeats a button's action while it is held down.</summary>
public sealed class RepeatingButton : Component
{
    private const double RepeatDelaySeconds = 0.6, RepeatIntervalSeconds = 0.06;

    public required Button Button { get; init; }
    public required Action RepeatedAction { get; init; }

    private double _nextRepeatTime = double.PositiveInfinity;
    private bool _hasRepeatedAction;

    public override void OnCreated()
    {
        Button.Pressed = () => (_nextRepeatTime, _hasRepeatedAction) = (Clock.RealTime + RepeatDelaySeconds, false);
        Button.Released = () => _nextRepeatTime = double.PositiveInfinity;
        Button.Clicked = () =>
        {
            if (!_hasRepeatedAction) RepeatedAction();
        };
    }

    public override void OnFrame()
    {
        if (Clock.RealTime < _nextRepeatTime) return;
        (_nextRepeatTime, _hasRepeatedAction) = (Clock.RealTime + RepeatIntervalSeconds, true);
        RepeatedAction();
    }
}
