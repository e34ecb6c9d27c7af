namespace Fenwaith.Content;

/// <summary>Repeats a button's action while it is held down.</summary>
public sealed class RepeatingButton : Component
{
    private const double RepeatDelaySeconds = 0.6, RepeatIntervalSeconds = 0.06;

    public required Button Button { get; init; }
    public required Action Step { get; init; }

    private double _nextRepeatTime = double.PositiveInfinity;
    private bool _hasRepeated;

    public override void OnCreated()
    {
        Button.Pressed = () => (_nextRepeatTime, _hasRepeated) = (Clock.SinceStart + RepeatDelaySeconds, false);
        Button.Released = () => _nextRepeatTime = double.PositiveInfinity;
        Button.Clicked = () =>
        {
            if (!_hasRepeated) Step();
        };
    }

    public override void OnFrame()
    {
        if (Clock.SinceStart < _nextRepeatTime) return;
        (_nextRepeatTime, _hasRepeated) = (Clock.SinceStart + RepeatIntervalSeconds, true);
        Step();
    }
}
