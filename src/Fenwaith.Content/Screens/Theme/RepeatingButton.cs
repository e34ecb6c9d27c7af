namespace Fenwaith.Content;

/// <summary>Repeats a button's action while it is held down.</summary>
public sealed class RepeatingButton : Component
{
    private const double SecondsToBegin = 0.6, SecondsBetween = 0.06;

    public required Button Button { get; init; }
    public required Action Step { get; init; }

    private double _nextRepeatAt = double.PositiveInfinity;
    private bool _hasRepeated;

    public override void Created()
    {
        Button.Pressed = () => (_nextRepeatAt, _hasRepeated) = (Clock.SinceStart + SecondsToBegin, false);
        Button.Released = () => _nextRepeatAt = double.PositiveInfinity;
        Button.Clicked = () =>
        {
            if (!_hasRepeated) Step();
        };
    }

    public override void Frame()
    {
        if (Clock.SinceStart < _nextRepeatAt) return;
        (_nextRepeatAt, _hasRepeated) = (Clock.SinceStart + SecondsBetween, true);
        Step();
    }
}
