namespace Fenwaith.Game;

/// <summary>Reports that a garage's button was pressed, before it is released.</summary>
public sealed class EventController : Component
{
    public required Button Area { get; init; }
    public required Action PointerDown { get; set; }

    public override void Created() => Area.Pressed += () => PointerDown();
}
