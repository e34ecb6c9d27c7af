namespace Fenwaith.Game;

/// <summary>Something that the player can do with a key of the motion controller.</summary>
public sealed record AssignableAction(Phrase Name, ControllerAction Id)
{
    /// <summary>All actions, in the order in which the player assigns their keys.</summary>
    public static readonly ImmutableArray<AssignableAction> All =
    [
        new(UiText.Play, ControllerAction.Play),
        new(UiText.Menu, ControllerAction.Menu),
        new(UiText.Fire, ControllerAction.Fire),
        new(UiText.FirePrimary, ControllerAction.FireCannon),
        new(UiText.FireRocket, ControllerAction.FireRocket),
        new(UiText.Sniper, ControllerAction.Scope),
        new(UiText.Shield, ControllerAction.Shield),
        new(UiText.MoveForward, ControllerAction.MoveForward),
        new(UiText.MoveBackward, ControllerAction.MoveBackward),
        new(UiText.MoveLeft, ControllerAction.MoveLeft),
        new(UiText.MoveRight, ControllerAction.MoveRight),
    ];

    public BlasterKeyEnum DefaultKey => ControllerButtons.GetDefault(Id);
}
