namespace Fenwaith.Game;

// Far vehicles and waiting enemies are hidden; a plain collider then takes the place of their parts.
public partial class VehicleController
{
    private const float SecondsHiddenAfterJump = 1;

    private readonly List<Model> _lod0TankRenderers = [];
    private Node? tankCulledCollider;
    private GroundShade? blobShadowProjector;

    /// <summary>The whole model, and what takes its place when it is destroyed.</summary>
    public Node? lod0_tank { get; set; }
    public Node? lod0_wreck { get; set; }
    public Node? BlobShadow { get; set; }

    /// <summary>Tilted so many degrees, a vehicle has no shade below it.</summary>
    public float blobShadowDeactivationRotation { get; set; } = 55;
    public bool IsSpotted { get; set; }

    /// <summary>It has just jumped from one place to another, and isn't seen yet.</summary>
    public bool IsStopCulling { get; private set; }

    /// <summary>The node that is switched off when the vehicle is far away.</summary>
    public virtual Node? Lod0 => lod0_tank?.Parent;
    public bool IsCulled => Lod0 is { IsOn: false };

    public void Cull(bool isCull)
    {
        if (IsStopCulling || IsDestroyed) return;
        var isWaiting = IsEnemy && gameManager is not { IsGameStarted: true };
        var isVisible = !isWaiting && (IsAI || !isCull);
        Show(isVisible);
        if (Burning && BurningEffect != null) BurningEffect.IsOn = isVisible;
        RefreshCullCollider();
    }

    public void RefreshCullCollider()
    {
        if (tankCulledCollider == null) FWDebug.LogError("Not find Cull collider on vehicle id: ", TankId.ToString(CultureInfo.InvariantCulture));
        else tankCulledCollider.IsOn = IsCulled && !IsDestroyed && gameManager?.IsCanTurnCullOn == true;
    }

    /// <summary>After a jump from one place to another the vehicle isn't seen for a moment.</summary>
    public void StopCullingAndHideLod()
    {
        IsStopCulling = true;
        Show(isVisible: false);
        After(SecondsHiddenAfterJump, () => IsStopCulling = false);
    }

    /// <summary>The sniper looks through the own vehicle.</summary>
    public void HideMesh()
    {
        DisableLod0TankRenderers();
        if (typeDestroyed == DestroyType.wreck && lod0_wreck != null) lod0_wreck.IsOn = false;
        SceneNodeUtils.DeActivate(BlobShadow);
    }

    public void ShowMesh()
    {
        if (!IsDestroyed) EnableLod0TankRenderers();
        else if (lod0_wreck != null) lod0_wreck.IsOn = true;
        RestoreEmittersState();
        SceneNodeUtils.Activate(BlobShadow);
    }

    public void SetupCacheLod0TankRenderers()
    {
        _lod0TankRenderers.Clear();
        lod0_tank?.GetBelow(_lod0TankRenderers);
    }

    public void DisableLod0TankRenderers()
    {
        SetupCacheLod0TankRenderers(); // the guns may have been changed
        SwitchRenderers(isOn: false);
    }

    public void EnableLod0TankRenderers() => SwitchRenderers(isOn: true);

    private void SwitchRenderers(bool isOn)
    {
        foreach (var model in _lod0TankRenderers)
            if (!model.IsGone) model.IsEnabled = isOn;
    }

    private void Show(bool isVisible)
    {
        if (Lod0 != null) Lod0.IsOn = isVisible;
        if (BlobShadow != null) BlobShadow.IsOn = isVisible;
    }

    private void SetupCulling()
    {
        tankCulledCollider = Node.Find(TankCulledColliderName);
        if (tankCulledCollider != null) tankCulledCollider.IsOn = false;
        else FWDebug.LogError("Failed to find tankCulledCollider");
        BlobShadow = Lod0?.Parent?.Find("BlobShadow");
        if (BlobShadow == null) FWDebug.LogError("Failed to find blobshadow");
        blobShadowProjector = BlobShadow?.Get<GroundShade>();
        IsSpotted = false;
    }

    private void TurnOffBlobShadowProjectorForRollingTank(float angleX, float angleZ)
    {
        if (blobShadowProjector != null) blobShadowProjector.IsEnabled = angleX < blobShadowDeactivationRotation && angleZ < blobShadowDeactivationRotation;
    }
}
