namespace Fenwaith.Game;

/// <summary>Tells that the pointer went down on a garage's button, before it is let go.</summary>
public sealed class EventController : Component
{
    public required Button Area { get; init; }
    public required Action PointerDown { get; set; }

    public override void Created() => Area.Pressed += () => PointerDown();
}
