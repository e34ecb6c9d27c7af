namespace Fenwaith.Game;

/// <summary>What the hangar shows can be tapped, or dragged aside to see what stands next to it.</summary>
public sealed class SwipeArea : Component
{
    /// <summary>Of the screen's width. A shorter way is a tap.</summary>
    private const float ShortestSwipe = 0.04f;

    public required Button Area { get; init; }

    /// <summary>Told 1 for the next thing, -1 for the one before.</summary>
    public required Action<int> Turn { get; init; }
    public Action? Tap { get; init; }

    private float _from;

    public override void Created()
    {
        Area.Pressed = () => _from = Controls.Pointer.X;
        Area.Released = () =>
        {
            var way = (Controls.Pointer.X - _from) / Screen.Width;
            if (MathF.Abs(way) < ShortestSwipe) Tap?.Invoke();
            else Turn(way < 0 ? 1 : -1);
        };
    }
}
