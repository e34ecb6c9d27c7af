namespace Fenwaith.Game;

/// <summary>The markers on enemies at which the player can aim.</summary>
public sealed class AimMarkers
{
    public required Node RocketLock { get; init; }
    public required EnemyMarker TargetRing { get; init; }

    /// <summary>Shows where to aim to hit the moving target of aim assist.</summary>
    public required LeadMarker LeadMarker { get; init; }
    public required EnemyBrackets OtherEnemies { get; init; }
}

/// <summary>Small markers for the enemies that the player's gun can reach, but that aim assist isn't targeting.</summary>
public sealed class EnemyBrackets(Template template, Node parent)
{
    private readonly Dictionary<VehicleController, EnemyMarker> _markers = [];

    public Template Template => template;

    /// <summary>Creates the markers before the battle, except for enemies who join later.</summary>
    public void Prepare(IReadOnlyList<VehicleController> enemies)
    {
        foreach (var enemy in enemies) GetMarker(enemy);
    }

    /// <summary>Shows an enemy's marker. Must be called in every frame in which the marker should be visible.</summary>
    public void Show(VehicleController enemy, float radius, float distance) => GetMarker(enemy).Show(enemy, radius, distance);

    public void Hide(int playerId)
    {
        foreach (var marker in _markers.Values)
            if (marker.PlayerId == playerId) marker.HideAtOnce();
    }

    /// <summary>Hides the markers of all enemies. They aren't destroyed, so that they can be shown again.</summary>
    public void HideAll()
    {
        foreach (var marker in _markers.Values) marker.HideAtOnce();
    }

    private EnemyMarker GetMarker(VehicleController enemy)
    {
        if (_markers.TryGetValue(enemy, out var marker)) return marker;
        return _markers[enemy] = template.Instantiate(parent).Get<EnemyMarker>()!;
    }
}
