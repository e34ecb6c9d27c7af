namespace Fenwaith.Game;

/// <summary>Draws an outline around one vehicle at a time, by adding a material to the vehicle's tagged meshes.</summary>
public sealed class TankOutliner
{
    private const string OutlinedMeshTag = "MeshToOutline";

    private static TankOutliner? _instance;

    private readonly Dictionary<(bool IsEnemy, bool IsSniperMode), Material?> _materials = new()
    {
        [(true, true)] = ResourceUtils.LoadMaterial("Materials/TankEnemyOutlined_Sniper"),
        [(true, false)] = ResourceUtils.LoadMaterial("Materials/TankEnemyOutlined"),
        [(false, true)] = ResourceUtils.LoadMaterial("Materials/TankFriendOutlined_Sniper"),
        [(false, false)] = ResourceUtils.LoadMaterial("Materials/TankFriendOutlined"),
    };
    private readonly List<Node> _outlinedMeshes = [];
    private (Node Vehicle, bool IsSniperMode)? _outlined;
    private Material? _outlineMaterial;

    static TankOutliner() => GameHost.GameStarting += static () => _instance = null;

    public static TankOutliner GetInstance() => _instance ??= new();

    public void ActivateTankOutline(Node vehicleNode, bool isEnemy, bool isSniperMode, VehicleController vehicle)
    {
        if (_outlined == (vehicleNode, isSniperMode)) return;
        DeactivateTankOutline();
        _outlined = (vehicleNode, isSniperMode);
        _outlineMaterial = ResolveMaterial(isEnemy, isSniperMode);
        vehicleNode.FindTagged(OutlinedMeshTag, _outlinedMeshes);
        foreach (var mesh in _outlinedMeshes)
            if (_outlineMaterial != null) mesh.Get<Model>()?.Materials.Add(_outlineMaterial);
        GameManager.Instance?.playerCamera?.Targets.OutlinedVehicle = vehicle;
        if (vehicle.IsEnemy) GameGuiManager.Instance?.GunSights.Highlight();
    }

    /// <summary>Removes the outline and the vehicle's health bar. Also called when the battle hides the crosshairs.</summary>
    public void DeactivateTankOutline()
    {
        if (_outlined == null) return;
        foreach (var mesh in _outlinedMeshes)
            if (_outlineMaterial != null && !mesh.IsGone) mesh.Get<Model>()?.Materials.Remove(_outlineMaterial);
        _outlinedMeshes.Clear();
        _outlined = null;
        GameManager.Instance?.playerCamera?.Targets.OutlinedVehicle = null;
        GameGuiManager.Instance?.GunSights.RemoveHighlight();
    }

    public Material? ResolveMaterial(bool isEnemy, bool isSniperMode) => _materials[(isEnemy, isSniperMode)];
}
