namespace Fenwaith.Game;

/// <summary>For models that have tracks but should drive like a car. Tanks use a <see cref="PlayerTracksController"/>.</summary>
public sealed class PlayerTrackController : PlayerWheelsController;
