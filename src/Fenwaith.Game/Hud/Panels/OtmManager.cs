namespace Fenwaith.Game;

/// <summary>Shows a label over every visible vehicle, and the damage of each hit next to it.</summary>
public sealed partial class OtmManager : Component, IBattleListener
{
    /// <summary>Units between a vehicle's label point and its label.</summary>
    internal const float LabelOffset = 22;
    private const float SecondsHiddenAfterTeleport = 1;

    private const string TopLeagueSwitch = "otmtopliga";

    private PlayerCamera? playerCamera;
    private Camera? mainCamera;
    private TankItem[] tankItemArray = [];

    /// <summary>Areas of the screen that must not be covered, in pixels: their centre and half their size.</summary>
    private readonly List<(Vector2 Middle, Vector2 Half)> _reservedAreas = [], _markerAreas = [];

    /// <summary>
    /// How many areas at the start of the list the flag markers have to avoid. They ignore the small damage numbers that follow, because
    /// making room for those would keep the markers moving all the time.
    /// </summary>
    private int _areasBeforeMarkers;
    private float sqrCameraDistanceToCullOtm = 90000;
    private bool IsVeteranLegue, IsOTMEnabled = true, IsMyTankInTeamA;

    public bool Use { get; init; } = true;

    /// <summary>Whether the player's own vehicle has a label too, for the damage that it takes.</summary>
    public bool MagmaUsed { get; init; } = true;

    /// <summary>Template for an enemy's label, with an <see cref="OverheadLabel"/>.</summary>
    public required Template otmEnemyTemplate { get; init; }
    /// <summary>Template for a teammate's label, with an <see cref="OverheadLabel"/>.</summary>
    public required Template otmFriendTemplate { get; init; }
    /// <summary>Template for damage by the player, with a <see cref="HitOTM"/>.</summary>
    public required Template otmOwnHitTemplate { get; init; }
    /// <summary>Template for all other damage, with a <see cref="HitOTM"/>.</summary>
    public required Template otmHitTemplate { get; init; }

    /// <summary>The highest position of a named vehicle's label point, in pixels. Above it, the name would cover the score.</summary>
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
    /// Shows the damage as a number, except for shots and fire on the player's vehicle. Shots have indicators of their own, and fire deals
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
        foreach (var item in tankItemArray) item.PlaceLabel(); // a vehicle without a label would lose its name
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
    /// Assigns positions on the screen by importance: first to messages and names, then to the player's hits, the markers of flags, and all
    /// other hits.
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

    /// <summary>Reserves an area for a marker. Moves the marker above any name or other marker that is in its way.</summary>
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

    /// <summary>Keeps the name of the vehicle in the crosshair on the screen, however near the vehicle is.</summary>
    internal static Vector3 ClampToScreen(Vector3 place) =>
        new(Math.Clamp(place.X, Screen.Width * 0.25f, Screen.Width * 0.75f), MathF.Min(place.Y, MaxNameHeight), place.Z);

    /// <summary>
    /// Finds a vehicle's label point on the screen, in pixels. Fails if the vehicle is too far away or outside the battle's view, which may
    /// have black bars beside it.
    /// </summary>
    private bool TryProject(VehicleController tank, Vector3 point, out Vector3 place)
    {
        place = default;
        if (mainCamera.OrNull() is not { } camera) return false;
        place = camera.ToScreen(point);
        if (IsAimedAt(tank)) place = ClampToScreen(place);
        else if (tank == _named) // once the crosshair slips off, only a flying vehicle has its name higher up
            place.Y = MathF.Min(place.Y, MathF.Max(MaxNameHeight, camera.ToScreen(tank.LockPosition).Y));
        if (place is not { X: >= 0, Y: >= 0, Z: >= 0 }) return false;
        if (GetOtmLayer?.Area.Contains(new(place.X, place.Y)) == false) return false;
        return IsAimedAt(tank) || IsNearEnough(point);
    }

    /// <summary>Whether the player is aiming at the vehicle. Its name and hit points are then shown at any distance.</summary>
    private bool IsAimedAt(VehicleController tank) => tank == playerCamera?.TankToHealtProgressbar;

    /// <summary>
    /// Whether the vehicle is near enough for a label. Visibility isn't enough, because bots driven on this client are always visible.
    /// </summary>
    private bool IsNearEnough(Vector3 point) => Vector3.DistanceSquared(point, ViewerPosition) <= sqrCameraDistanceToCullOtm;

    private Vector3 ViewerPosition => playerCamera?.Target.OrNull()?.Position ?? mainCamera.OrNull()?.Node.Position ?? default;

    /// <summary>
    /// Whether enemies only have a label while the player is aiming at them. This applies to clan wars and, if the server has enabled it,
    /// to experienced players.
    /// </summary>
    private bool HidesEnemyLabels => TeamPlay.IsBrigadeWar || (IsVeteranLegue && !IsOTMEnabled);

    private bool IsLabelAllowed(VehicleController tank)
    {
        if (tank.isTeamA == IsMyTankInTeamA || !HidesEnemyLabels) return true;
        return tank.IsTankOutlined() && (TeamPlay.IsBrigadeWar || GameManager.Instance?.GetMyTankController() is { IsDestroyed: false });
    }
}
