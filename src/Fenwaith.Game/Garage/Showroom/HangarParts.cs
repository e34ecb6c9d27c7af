namespace Fenwaith.Game;

/// <summary>The parts of the hangar that the pages of the menu control.</summary>
/// <param name="Display">The selected vehicle, or the item in the showroom.</param>
/// <param name="Upgrades">The carousel of cannons and upgrade stages.</param>
public sealed record HangarParts(HangarDisplay Display, HangarGarages Garages, CarouselSelection Upgrades);
