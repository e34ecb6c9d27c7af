namespace Fenwaith.Game;

/// <summary>What the hangar shows can be tapped, or dragged aside to see what stands next to it.</summary>
public sealed class SwipeArea : Component
{
    /// <summary>Of the screen's width.</summary>
    private const float ShortestSwipe = 0.04f;

    /// <summary>Units of the screen. A hand that moves farther has changed its mind, wherever it goes and however slowly.</summary>
    private const float LongestTap = 16;

    public required Button Area { get; init; }

    /// <summary>Told 1 for the next thing, -1 for the one before.</summary>
    public required Action<int> Turn { get; init; }
    public Action? Tap { get; init; }

    private Vector2 _from;
    private bool _isTap;

    public override void Created()
    {
        Area.Pressed = Press;
        Area.Released = Release;
        if (Tap is { } tap) Area.Clicked = () =>
        {
            if (_isTap) tap();
        };
    }

    private void Press()
    {
        _from = Controls.Pointer;
        _isTap = !Area.IsPressed || GarageManager.IsThingPointed; // keys click it without holding it
    }

    private void Release()
    {
        Follow();
        var way = Controls.Pointer - _from;
        var isSideways = MathF.Abs(way.X) > MathF.Abs(way.Y);
        if (isSideways && MathF.Abs(way.X) >= ShortestSwipe * Screen.Width) Turn(way.X < 0 ? 1 : -1);
    }

    public override void Frame()
    {
        if (Area.IsPressed) Follow();
    }

    private void Follow() => _isTap &= Vector2.Distance(Controls.Pointer, _from) <= LongestTap;
}
