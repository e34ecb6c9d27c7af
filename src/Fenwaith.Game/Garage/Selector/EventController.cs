namespace Fenwaith.Game;

/// <summary>Calls an action as soon as a button is pressed, and not only when the button is released.</summary>
public sealed class EventController : Component
{
    public required Button Area { get; init; }
    public required Action PointerDown { get; set; }

    public override void OnCreated() => Area.Pressed += () => PointerDown();
}
