namespace Fenwaith.Game;

/// <summary>The icons of all boosters. Each scene that shows boosters has one such list.</summary>
public sealed class BoosterSpritesList : Component, IRegistered
{
    public static BoosterSpritesList? Instance => Registry<BoosterSpritesList>.NewestComponent;

    /// <summary>Icons by name: "Ammo01" to "Ammo05", the same for "Armor", "Engine" and "ViewRange", and "Empty".</summary>
    public required IReadOnlyDictionary<string, VectorIcon> IconsByName { get; init; }

    public VectorIcon? Find(string name) => IconsByName.GetValueOrDefault(name);
}
