namespace Fenwaith.Game;

/// <summary>Draws an outline around one vehicle at a time, by adding a material to the vehicle's tagged meshes.</summary>
public sealed class TankOutliner
{
    private const string OutlinedMeshTag = "MeshToOutline";

    private static TankOutliner? _instance;

    private readonly Material? matTankEnemyOutlined = ResourceUtils.LoadMaterial("Materials/TankEnemyOutlined");
    private readonly Material? matTankEnemyOutlined_Sniper = ResourceUtils.LoadMaterial("Materials/TankEnemyOutlined_Sniper");
    private readonly Material? matTankFriendOutlined = ResourceUtils.LoadMaterial("Materials/TankFriendOutlined");
    private readonly Material? matTankFriendOutlined_Sniper = ResourceUtils.LoadMaterial("Materials/TankFriendOutlined_Sniper");
    private readonly List<Node> meshToOutlineList = [];
    private Node? outlinedTank;
    private Material? _outlineMaterial;
    private bool outlinedIsSniper;

    static TankOutliner() => GameHost.GameStarting += static () => _instance = null;

    public static TankOutliner GetInstance() => _instance ??= new();

    public void ActivateTankOutline(Node vehicleNode, bool isEnemy, bool isSniperMode, VehicleController vehicle)
    {
        if (vehicleNode == outlinedTank && isSniperMode == outlinedIsSniper) return;
        DeactivateTankOutline();
        outlinedTank = vehicleNode;
        outlinedIsSniper = isSniperMode;
        _outlineMaterial = ResolveMaterial(isEnemy, isSniperMode);
        meshToOutlineList.Clear();
        vehicleNode.FindTagged(OutlinedMeshTag, meshToOutlineList);
        foreach (var mesh in meshToOutlineList)
            if (_outlineMaterial != null) mesh.Get<Model>()?.Materials.Add(_outlineMaterial);
        GameManager.Instance?.playerCamera?.Targets.OutlinedVehicle = vehicle;
        if (vehicle.IsEnemy) GameGuiManager.Instance?.GunSights.Highlight();
    }

    /// <summary>Removes the outline and the vehicle's health bar. Also called when the battle hides the crosshairs.</summary>
    public void DeactivateTankOutline()
    {
        if (outlinedTank == null) return;
        foreach (var mesh in meshToOutlineList)
            if (_outlineMaterial != null && !mesh.IsGone) mesh.Get<Model>()?.Materials.Remove(_outlineMaterial);
        meshToOutlineList.Clear();
        outlinedTank = null;
        _outlineMaterial = null;
        GameManager.Instance?.playerCamera?.Targets.OutlinedVehicle = null;
        GameGuiManager.Instance?.GunSights.RemoveHighlight();
    }

    public Material? ResolveMaterial(bool isEnemy, bool isSniperMode) => (isEnemy, isSniperMode) switch
    {
        (true, true) => matTankEnemyOutlined_Sniper,
        (true, false) => matTankEnemyOutlined,
        (false, true) => matTankFriendOutlined_Sniper,
        (false, false) => matTankFriendOutlined,
    };
}
