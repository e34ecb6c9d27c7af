namespace Fenwaith.Game;

/// <summary>Shows a label over every visible vehicle, and damage numbers beside it.</summary>
public sealed partial class OtmManager : Component, IBattleListener
{
    /// <summary>Vertical distance between a vehicle's label point and its label, in screen units.</summary>
    internal const float LabelOffset = 22;
    private const float TeleportHideSeconds = 1;

    private const string TopLeagueLabelsKey = "otmtopliga";

    private readonly NameSelection _nameSelection = new();
    private PlayerCamera? playerCamera;
    private Camera? mainCamera;
    private TankItem[] tankItemArray = [];
    private float sqrCameraDistanceToCullOtm = 90000;
    private bool IsVeteranLegue, IsOTMEnabled = true, IsMyTankInTeamA;

    public bool Use { get; init; } = true;

    /// <summary>Whether the player's own vehicle has a label too. The damage that the vehicle takes is shown beside it.</summary>
    public bool MagmaUsed { get; init; } = true;

    /// <summary>Template for an enemy's label, with an <see cref="OverheadLabel"/>.</summary>
    public required Template otmEnemyTemplate { get; init; }
    /// <summary>Template for a teammate's label, with an <see cref="OverheadLabel"/>.</summary>
    public required Template otmFriendTemplate { get; init; }
    /// <summary>Template for the damage caused by the player, with a <see cref="HitOTM"/>.</summary>
    public required Template otmOwnHitTemplate { get; init; }
    /// <summary>Template for all other damage, with a <see cref="HitOTM"/>.</summary>
    public required Template otmHitTemplate { get; init; }

    /// <summary>
    /// Greatest height on the screen at which a vehicle's name can be placed, in pixels. Higher up, it would cover the score.
    /// </summary>
    private static float MaxNameHeight => Screen.Height - 220;

    /// <summary>The areas of the screen that labels, damage numbers and markers cover.</summary>
    internal ScreenAreas TakenAreas { get; } = new();

    private static Node? GetOtmLayer => GameGuiManager.Instance?.OtmLayer;

    public override void OnStarted()
    {
        if (!Use) return;
        playerCamera = GameManager.Instance?.playerCamera;
        mainCamera = Scenes.MainCamera;
        IsVeteranLegue = GameNetwork.IsVeteranRoom();
        IsOTMEnabled = Preferences.GetInteger(TopLeagueLabelsKey, 1) != 0;
    }

    public void SetsqrCameraDistanceToCull(float distance) => sqrCameraDistanceToCullOtm = distance * distance;

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Labels;
    void IBattleListener.OnVehiclesChanged(List<VehicleController> vehicles) => RefreshTankList();

    /// <summary>
    /// Shows the damage as a number, except for shots and fire on the player's vehicle. Shots have their own indicators, and fire causes
    /// damage so often that its numbers would cover the screen.
    /// </summary>
    void IBattleListener.OnVehicleDamaged(in DamageInfo damage)
    {
        if (damage is { LostHP: 0 } or { Kind: DamageKind.Shot or DamageKind.Fire, Vehicle.isMine: true }) return;
        ShowTankHit(damage.Vehicle, damage.LostHP, isByPlayer: damage.Shooter is { isMine: true });
    }

    public void RefreshTankList()
    {
        foreach (var item in tankItemArray) item.Destroy();
        if (GameManager.Instance is not { } battle || GetOtmLayer is not { } layer) return;
        if (battle.Vehicles.Own is { } ownVehicle) IsMyTankInTeamA = ownVehicle.isTeamA;
        tankItemArray = [.. battle.Vehicles.All.Where(NeedsLabel).Select(vehicle => new TankItem(this, vehicle, layer))];
        foreach (var item in tankItemArray) item.PlaceLabel(); // vehicles can only show their name once they have a label
    }

    private bool NeedsLabel(VehicleController vehicle) => !vehicle.IsGone && vehicle.CameraTarget != null && (MagmaUsed || !vehicle.isMine);

    private void ShowTankHit(VehicleController vehicle, int hitPoints, bool isByPlayer)
    {
        if (isByPlayer && vehicle.CurrentHP <= 0) _nameSelection.DelayNextName();
        foreach (var item in tankItemArray)
            if (item.tankController == vehicle) item.ShowHit(hitPoints, isByPlayer);
    }

    /// <summary>Hides a vehicle's label for a moment after it has teleported, so that the label doesn't reveal where it went.</summary>
    public void HideOTM(VehicleController vehicle)
    {
        foreach (var item in tankItemArray)
            if (item.tankController == vehicle) item.HideTemporarily(TeleportHideSeconds);
    }

    public override void OnLateFrame()
    {
        if (!Use || mainCamera.OrNull() is not { } camera) return;
        _nameSelection.Update(camera, tankItemArray, playerCamera?.Targets.OutlinedVehicle.OrNull(), HidesEnemyLabels);
        var isOutdated = false;
        foreach (var item in tankItemArray)
        {
            if (item.IsGone) isOutdated = true;
            else item.PlaceLabel();
        }
        if (isOutdated) RefreshTankList();
        PlaceDamageNumbers();
    }

    /// <summary>
    /// Takes areas of the screen in order of importance: first for messages and names, then for damage by the player, markers of flags
    /// and bases, and all other damage.
    /// </summary>
    private void PlaceDamageNumbers()
    {
        TakenAreas.Clear();
        ChatBoardManager.Instance?.TakeArea(TakenAreas);
        foreach (var item in tankItemArray) item.TakeNameArea(TakenAreas);
        foreach (var item in tankItemArray) item.PlaceDamageNumber(isByPlayer: true);
        TakenAreas.TakeMarkerAreas();
        foreach (var item in tankItemArray) item.PlaceDamageNumber(isByPlayer: false);
    }

    /// <summary>Keeps the name of the vehicle that the player is aiming at on the screen, even if the vehicle is very close.</summary>
    internal static Vector3 ClampToScreen(Vector3 position) =>
        new(Math.Clamp(position.X, Screen.Width * 0.25f, Screen.Width * 0.75f), MathF.Min(position.Y, MaxNameHeight), position.Z);

    /// <summary>
    /// Calculates the position of a vehicle's label point on the screen, in pixels. Returns false if the vehicle is too far away, or
    /// outside the part of the screen that shows the battle.
    /// </summary>
    private bool TryGetScreenPosition(VehicleController vehicle, Vector3 labelPoint, out Vector3 screenPosition)
    {
        screenPosition = default;
        if (mainCamera.OrNull() is not { } camera) return false;
        screenPosition = camera.ToScreen(labelPoint);
        if (IsAimedAt(vehicle)) screenPosition = ClampToScreen(screenPosition);
        else if (vehicle == _nameSelection.Vehicle) // keeps the name below the score, unless the vehicle itself is higher up
            screenPosition.Y = MathF.Min(screenPosition.Y, MathF.Max(MaxNameHeight, camera.ToScreen(vehicle.LockPosition).Y));
        if (screenPosition is not { X: >= 0, Y: >= 0, Z: >= 0 }) return false;
        if (GetOtmLayer?.Area.Contains(new(screenPosition.X, screenPosition.Y)) == false) return false;
        return IsAimedAt(vehicle) || IsNearEnough(labelPoint);
    }

    /// <summary>Whether the player is aiming at the vehicle. If so, its name and hit points are shown at any distance.</summary>
    private bool IsAimedAt(VehicleController vehicle) => vehicle == playerCamera?.Targets.OutlinedVehicle;

    /// <summary>
    /// Whether the vehicle is near enough for a label. This has to be checked even for visible vehicles, because bots that run on this
    /// client are always visible.
    /// </summary>
    private bool IsNearEnough(Vector3 labelPoint) => Vector3.DistanceSquared(labelPoint, ViewerPosition) <= sqrCameraDistanceToCullOtm;

    private Vector3 ViewerPosition => playerCamera?.Target.OrNull()?.Position ?? mainCamera.OrNull()?.Node.Position ?? default;

    /// <summary>
    /// Whether enemies only have a label while the player is aiming at them. This is the case in clan wars and, if the server has enabled
    /// it, for experienced players.
    /// </summary>
    private bool HidesEnemyLabels => TeamPlay.IsBrigadeWar || (IsVeteranLegue && !IsOTMEnabled);

    private bool IsLabelAllowed(VehicleController vehicle)
    {
        if (vehicle.isTeamA == IsMyTankInTeamA || !HidesEnemyLabels) return true;
        return vehicle.IsOutlined && (TeamPlay.IsBrigadeWar || GameManager.Instance?.Vehicles.Own is { IsDestroyed: false });
    }
}
