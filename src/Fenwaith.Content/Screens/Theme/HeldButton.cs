namespace Fenwaith.Content;

/// <summary>Repeats a button's action while it is held down.</summary>
public sealed class HeldButton : Component
{
    private const double SecondsToBegin = 0.6, SecondsBetween = 0.06;

    public required Button Button { get; init; }
    public required Action Step { get; init; }

    private double _next = double.PositiveInfinity;
    private bool _hasRepeated;

    public override void Created()
    {
        Button.Pressed = () => (_next, _hasRepeated) = (Clock.SinceStart + SecondsToBegin, false);
        Button.Released = () => _next = double.PositiveInfinity;
        Button.Clicked = () =>
        {
            if (!_hasRepeated) Step();
        };
    }

    public override void Frame()
    {
        if (Clock.SinceStart < _next) return;
        (_next, _hasRepeated) = (Clock.SinceStart + SecondsBetween, true);
        Step();
    }
}
