namespace Fenwaith.Game;

/// <summary>Shows a label over every visible vehicle, and damage numbers beside it.</summary>
public sealed partial class OtmManager : Component, IBattleListener
{
    /// <summary>Vertical distance between a vehicle's label point and its label, in screen units.</summary>
    internal const float LabelOffset = 22;
    private const float SecondsHiddenAfterTeleport = 1;

    private const string TopLeagueSwitch = "otmtopliga";

    private PlayerCamera? playerCamera;
    private Camera? mainCamera;
    private TankItem[] tankItemArray = [];

    /// <summary>Areas of the screen that must not be covered, in pixels.</summary>
    private readonly List<(Vector2 Middle, Vector2 Half)> _reservedAreas = [];

    /// <summary>Areas of the screen that are covered by the markers of flags and bases, in pixels.</summary>
    private readonly List<(Vector2 Middle, Vector2 Half)> _markerAreas = [];

    /// <summary>
    /// The markers of flags and bases have to avoid this many areas at the start of <see cref="_reservedAreas"/>. They ignore the small
    /// damage numbers that follow, because otherwise they would keep moving all the time.
    /// </summary>
    private int _areasBeforeMarkers;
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

    private static Node? GetOtmLayer => GameGuiManager.Instance?.OtmLayer;

    public override void Started()
    {
        if (!Use) return;
        playerCamera = GameManager.Instance?.playerCamera;
        mainCamera = SceneNodeUtils.GetMainCamera();
        IsVeteranLegue = GameNetwork.IsVeteranRoom();
        IsOTMEnabled = Preferences.GetInteger(TopLeagueSwitch, 1) != 0;
    }

    public void SetsqrCameraDistanceToCull(float distance) => sqrCameraDistanceToCullOtm = distance * distance;

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Labels;
    void IBattleListener.VehiclesChanged(List<VehicleController> vehicles) => RefreshTankList();

    /// <summary>
    /// Shows the damage as a number, except for shots and fire on the player's vehicle. Shots have their own indicators, and fire causes
    /// damage so often that its numbers would cover the screen.
    /// </summary>
    void IBattleListener.VehicleDamaged(in DamageInfo harm)
    {
        if (harm is { LostHP: 0 } or { Kind: DamageKind.Shot or DamageKind.Fire, Vehicle.isMine: true }) return;
        ShowTankHit(harm.Vehicle, harm.LostHP, isOwn: harm.Shooter is { isMine: true });
    }

    public void RefreshTankList()
    {
        foreach (var item in tankItemArray) item.Destroy();
        if (GameManager.Instance is not { } battle || GetOtmLayer is not { } layer) return;
        if (battle.GetMyTankController() is { } own) IsMyTankInTeamA = own.isTeamA;
        tankItemArray = [.. battle.GetAllTankControllers().Where(HasLabel).Select(tank => new TankItem(this, tank, layer))];
        foreach (var item in tankItemArray) item.PlaceLabel(); // immediately, because a vehicle without a label loses its name
    }

    private bool HasLabel(VehicleController tank) => !tank.IsGone && tank.CameraTarget != null && (MagmaUsed || !tank.isMine);

    private void ShowTankHit(VehicleController hitted, int hitPoints, bool isOwn)
    {
        if (isOwn && hitted.CurrentHP <= 0) _nextNameAt = Clock.Now + SecondsOfLastNumber;
        foreach (var item in tankItemArray)
            if (item.tankController == hitted) item.ShowHit(hitPoints, isOwn);
    }

    /// <summary>Hides a vehicle's label for a moment after it has teleported, so that the label doesn't reveal where it went.</summary>
    public void HideOTM(VehicleController tank)
    {
        foreach (var item in tankItemArray)
            if (item.tankController == tank) item.HideFor(SecondsHiddenAfterTeleport);
    }

    public override void LateFrame()
    {
        if (!Use || mainCamera.OrNull() is not { } camera) return;
        UpdateNamedVehicle(camera);
        var isOutdated = false;
        foreach (var item in tankItemArray)
        {
            if (item.IsGone) isOutdated = true;
            else item.PlaceLabel();
        }
        if (isOutdated) RefreshTankList();
        PlaceHits();
    }

    /// <summary>
    /// Reserves areas of the screen in order of importance: first for messages and names, then for damage by the player, markers of flags
    /// and bases, and all other damage.
    /// </summary>
    private void PlaceHits()
    {
        _reservedAreas.Clear();
        ChatBoardManager.Instance?.ReserveArea(this);
        foreach (var item in tankItemArray) item.ReserveArea();
        foreach (var item in tankItemArray) item.PlaceHits(isOwn: true);
        _areasBeforeMarkers = _reservedAreas.Count;
        _reservedAreas.AddRange(_markerAreas);
        _markerAreas.Clear();
        foreach (var item in tankItemArray) item.PlaceHits(isOwn: false);
    }

    internal void ReserveArea(Vector3 middle, Vector2 size) => _reservedAreas.Add((new(middle.X, middle.Y), size / 2));

    internal bool IsReserved(Vector3 middle, Vector2 size)
    {
        foreach (var other in _reservedAreas)
            if (Overlaps(other, middle, size)) return true;
        return false;
    }

    /// <summary>Reserves an area for the marker of a flag or base. Moves the marker above any name or other marker in its way.</summary>
    internal Vector3 ReserveForMarker(Vector3 middle, Vector2 size)
    {
        for (var i = 0; i < _areasBeforeMarkers; i++) StandAbove(_reservedAreas[i]);
        foreach (var mark in _markerAreas) StandAbove(mark);
        _markerAreas.Add((new(middle.X, middle.Y), size / 2));
        return middle;

        void StandAbove((Vector2 Middle, Vector2 Half) other)
        {
            if (Overlaps(other, middle, size)) middle.Y = other.Middle.Y + other.Half.Y + size.Y / 2;
        }
    }

    private static bool Overlaps((Vector2 Middle, Vector2 Half) other, Vector3 middle, Vector2 size) =>
        MathF.Abs(other.Middle.X - middle.X) < other.Half.X + size.X / 2
        && MathF.Abs(other.Middle.Y - middle.Y) < other.Half.Y + size.Y / 2;

    /// <summary>Keeps the name of the vehicle that the player is aiming at on the screen, even if the vehicle is very close.</summary>
    internal static Vector3 ClampToScreen(Vector3 place) =>
        new(Math.Clamp(place.X, Screen.Width * 0.25f, Screen.Width * 0.75f), MathF.Min(place.Y, MaxNameHeight), place.Z);

    /// <summary>
    /// Calculates the position of a vehicle's label point on the screen, in pixels. Returns false if the vehicle is too far away, or
    /// outside the part of the screen that shows the battle.
    /// </summary>
    private bool TryProject(VehicleController tank, Vector3 point, out Vector3 place)
    {
        place = default;
        if (mainCamera.OrNull() is not { } camera) return false;
        place = camera.ToScreen(point);
        if (IsAimedAt(tank)) place = ClampToScreen(place);
        else if (tank == _named) // keeps the name below the score, unless the vehicle itself is higher up
            place.Y = MathF.Min(place.Y, MathF.Max(MaxNameHeight, camera.ToScreen(tank.LockPosition).Y));
        if (place is not { X: >= 0, Y: >= 0, Z: >= 0 }) return false;
        if (GetOtmLayer?.Area.Contains(new(place.X, place.Y)) == false) return false;
        return IsAimedAt(tank) || IsNearEnough(point);
    }

    /// <summary>Whether the player is aiming at the vehicle. If so, its name and hit points are shown at any distance.</summary>
    private bool IsAimedAt(VehicleController tank) => tank == playerCamera?.TankToHealtProgressbar;

    /// <summary>
    /// Whether the vehicle is near enough for a label. This has to be checked even for visible vehicles, because bots that run on this
    /// client are always visible.
    /// </summary>
    private bool IsNearEnough(Vector3 point) => Vector3.DistanceSquared(point, ViewerPosition) <= sqrCameraDistanceToCullOtm;

    private Vector3 ViewerPosition => playerCamera?.Target.OrNull()?.Position ?? mainCamera.OrNull()?.Node.Position ?? default;

    /// <summary>
    /// Whether enemies only have a label while the player is aiming at them. This is the case in clan wars and, if the server has enabled
    /// it, for experienced players.
    /// </summary>
    private bool HidesEnemyLabels => TeamPlay.IsBrigadeWar || (IsVeteranLegue && !IsOTMEnabled);

    private bool IsLabelAllowed(VehicleController tank)
    {
        if (tank.isTeamA == IsMyTankInTeamA || !HidesEnemyLabels) return true;
        return tank.IsTankOutlined() && (TeamPlay.IsBrigadeWar || GameManager.Instance?.GetMyTankController() is { IsDestroyed: false });
    }
}
