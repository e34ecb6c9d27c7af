namespace Fenwaith.Game;

/// <summary>Draws an outline around one vehicle at a time, by adding a material to the vehicle's tagged meshes.</summary>
public sealed class TankOutliner
{
    private const string MarkedMesh = "MeshToOutline";

    private static TankOutliner? _instance;

    private readonly Material? matTankEnemyOutlined = ResourceUtils.LoadMaterial("Materials/TankEnemyOutlined");
    private readonly Material? matTankEnemyOutlined_Sniper = ResourceUtils.LoadMaterial("Materials/TankEnemyOutlined_Sniper");
    private readonly Material? matTankFriendOutlined = ResourceUtils.LoadMaterial("Materials/TankFriendOutlined");
    private readonly Material? matTankFriendOutlined_Sniper = ResourceUtils.LoadMaterial("Materials/TankFriendOutlined_Sniper");
    private readonly List<Node> meshToOutlineList = [];
    private Node? outlinedTank;
    private Material? _outline;
    private bool outlinedIsSniper;

    static TankOutliner() => GameHost.Starting += static () => _instance = null;

    public static TankOutliner GetInstance() => _instance ??= new();

    public void ActivateTankOutline(Node tank2outline, bool isEnemy, bool isSniperMode, VehicleController vehicle)
    {
        if (tank2outline == outlinedTank && isSniperMode == outlinedIsSniper) return;
        DeactivateTankOutline();
        outlinedTank = tank2outline;
        outlinedIsSniper = isSniperMode;
        _outline = ResolveMaterial(isEnemy, isSniperMode);
        meshToOutlineList.Clear();
        tank2outline.FindTagged(MarkedMesh, meshToOutlineList);
        foreach (var mesh in meshToOutlineList)
            if (_outline != null) mesh.Get<Model>()?.Materials.Add(_outline);
        GameManager.Instance?.playerCamera?.TankToHealtProgressbar = vehicle;
        if (vehicle.IsEnemy) GameGuiManager.Instance?.ActivateGunsightCenter();
    }

    /// <summary>Removes the outline and the vehicle's health bar. Also called when the battle hides the crosshairs.</summary>
    public void DeactivateTankOutline()
    {
        if (outlinedTank == null) return;
        foreach (var mesh in meshToOutlineList)
            if (_outline != null && !mesh.IsGone) mesh.Get<Model>()?.Materials.Remove(_outline);
        meshToOutlineList.Clear();
        outlinedTank = null;
        _outline = null;
        GameManager.Instance?.playerCamera?.TankToHealtProgressbar = null;
        GameGuiManager.Instance?.DeactivateGunsightCenter();
    }

    public Material? ResolveMaterial(bool isEnemy, bool isSniperMode) => (isEnemy, isSniperMode) switch
    {
        (true, true) => matTankEnemyOutlined_Sniper,
        (true, false) => matTankEnemyOutlined,
        (false, true) => matTankFriendOutlined_Sniper,
        (false, false) => matTankFriendOutlined,
    };
}
