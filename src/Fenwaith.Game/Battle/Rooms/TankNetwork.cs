using System.IO;
using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Connects a vehicle to its counterparts on the other clients, and sets it up from the data that its owner has sent.
/// <see cref="VehicleUpdates"/> keeps it up to date.
/// </summary>
public sealed partial class TankNetwork : Component, INetObject, IRoomListener
{
    private const float MaxReconnectSeconds = 30;

    /// <summary>Seconds to wait for a disconnected driver before the master client takes over.</summary>
    private const float TakeOverDelaySeconds = 3;

    private NetView? _view;
    private VehicleController? tankController;
    private VehicleUpdates? _updates;
    private WreckPlacement? _wreckPlacement;
    private int _playerId;
    private bool _isSetupPending, isReadyToGetNetMsgs, _isLocal;
    private double _ownershipRequestTime;

    /// <summary>
    /// The latest update that arrived while the map was loading. If the player has left since then, there won't be another one.
    /// </summary>
    private byte[]? _earlyUpdate;

    static TankNetwork() => GameHost.GameStarting += static () => MyNetworkView = null;

    /// <summary>The network view of the player's own vehicle. Calls that concern the whole battle are sent through it as well.</summary>
    public static NetView? MyNetworkView { get; private set; }

    /// <summary>Whether this is the player's own vehicle. After a reconnect, another client may still own its network view.</summary>
    public bool IsMine => tankController is { isMine: true };

    /// <summary>Whether the driver has left the battle or lost the connection, and no other client has taken over the vehicle.</summary>
    public bool IsDriverAway => _view is { Owner: null };

    /// <summary>Whether the driver has been disconnected for so long that they are unlikely to return.</summary>
    public bool HasDriverLeft => IsDriverAway && _updates?.HasBeenSilentFor(MaxReconnectSeconds) == true;

    /// <summary>Whether another client simulates the wreck of this vehicle.</summary>
    public bool IsSimulatedElsewhere => _view is { IsLocallyOwned: false, Owner: not null };

    private VehicleProperties RoomVehicle => GameNetwork.GetVehicleProperties(_playerId);
    private Vector3 Velocity => _updates?.GetVelocity(_isLocal) ?? default;

    /// <summary>The vehicle's network id, which is the same on all clients.</summary>
    public int NetId => _view?.Id ?? 0;

    public void OnAttachedToView(NetView view)
    {
        _view = view;
        _isSetupPending = true;
        tankController = Node.Get<VehicleController>();
        if (tankController == null || Node.Get<TrackController>() is not { } tracks) return;
        _updates = new(view, tankController, tracks);
        view.WriteState = _updates.Write;
        view.ReadState = ReadUpdate;
        tankController.Visibility.HideAfterTeleport();
    }

    private void ReadUpdate(ReadOnlySpan<byte> bytes)
    {
        if (isReadyToGetNetMsgs) _updates?.Read(bytes);
        else _earlyUpdate = bytes.ToArray();
    }

    public override void OnDestroyed()
    {
        if (_view == null) return;
        _view.WriteState = null;
        _view.ReadState = null;
        if (MyNetworkView == _view) MyNetworkView = null;
    }

    public override void OnFrame()
    {
        if (_isSetupPending)
        {
            // if the connection is lost, the room sends the vehicle again after the reconnect
            if (!GameManager.IsReady || GameNetwork.Client.Room == null) return;
            _isSetupPending = false;
            OnNetworkInstantiateReady();
        }
        else if (isReadyToGetNetMsgs && _view is { } view)
        {
            if (view.IsLocallyOwned != _isLocal) ChangeDriver(view);
            if (!view.IsLocallyOwned) _updates?.MoveVehicle();
            if (tankController is { IsDestroyed: true }) _wreckPlacement?.Update();
            TakeOverAbandonedVehicle(view);
        }
    }

    public void OnNetworkInstantiateReady()
    {
        if (_view is not { } view || tankController is not { } vehicle) return;
        if (GameManager.Instance is not { } battle || ReadRecord(view) is not { } record) return;
        var isOwnVehicle = record.PlayerId != 0 && record.PlayerId == GameConfig.Player.ID;
        // After a reconnect, the player's vehicles still exist in the room. Any client could claim the same id and name, but the server
        // knows who spawned each vehicle.
        var isReconnecting = battle.Reconnection.IsActive;
        var isMine = isOwnVehicle && (view.IsLocallyOwned || view.IsLocallyCreated && isReconnecting);
        var isOwnBot = view.IsLocallyCreated && GameConfig.AiPlayers.Exists(bot => bot.ID == record.PlayerId);
        var isAI = !isOwnVehicle && (view.IsLocallyOwned || isOwnBot);
        ApplyIdentity(vehicle, record, isMine);
        _wreckPlacement = new(view, vehicle);
        PlaceOnMap(battle, vehicle);
        Setup(isMine);
        Equip(vehicle, record, isMine, isAI);
        battle.LastKnownStates.RestoreRockets(vehicle);
        if (view.IsLocallyOwned && !(isMine && isReconnecting)) RoomVehicle.Initialize(record.IsPlatinum);
        ApplyRoomDamage(battle, vehicle);
        battle.OnTankJoinedTheGame(vehicle);
        isReadyToGetNetMsgs = true;
        if (_earlyUpdate != null && !isMine) _updates?.Read(_earlyUpdate);
        _isLocal = view.IsLocallyOwned;
        if (isAI) ShareOrReclaimBot(view);
        if (isMine) SetUpOwnVehicle(battle, vehicle, view, isReconnecting);
    }

    private void ApplyIdentity(VehicleController vehicle, TankNetDto record, bool isMine)
    {
        _playerId = record.PlayerId;
        var nick = isMine ? record.NickName : BadWords.ReplaceBadWordsWithGoodOnes(record.NickName);
        vehicle.NickName = UserManager.MakeNickNameValid(nick);
        vehicle.PlayerId = record.PlayerId;
        vehicle.isTeamA = record.IsTeamA;
        vehicle.IsPlatinum = record.IsPlatinum;
        vehicle.IsBot = GameConfig.startingList is { } startingList && GameNetwork.Bots.IsBot(record.PlayerId, startingList);
    }

    private void PlaceOnMap(GameManager battle, VehicleController vehicle)
    {
        battle.LastKnownStates.RestorePosition(vehicle);
        if (!PositionValidator.IsOnMap(Node.Position)) MoveToMapCentre();
        _updates?.SetPose(Node.Position, Node.Rotation);
    }

    /// <summary>Moves the vehicle to the centre of the map, because its owner has spawned it where nobody could reach it.</summary>
    private void MoveToMapCentre()
    {
        if (Terrain.Active is not { } terrain) return;
        var centre = new Vector3(terrain.Width / 2, 0, terrain.Length / 2);
        Node.Place(centre with { Y = terrain.HeightAt(centre) }, Quaternion.Identity);
    }

    /// <summary>Applies the damage, destruction and fire stored in the room, because the battle may have started long ago.</summary>
    private void ApplyRoomDamage(GameManager battle, VehicleController vehicle)
    {
        switch (RoomVehicle.HitPoints)
        {
            case > 0 and var hitPoints: vehicle.CurrentHP = hitPoints; break;
            case 0:
                vehicle.Explode();
                _wreckPlacement?.PlaceAtOnce();
                break;
        }
        if (RoomVehicle.IsBurning) battle.LastKnownStates.RestoreFire(vehicle);
    }

    /// <param name="isReconnecting">Whether the player is reconnecting to the battle.</param>
    private void SetUpOwnVehicle(GameManager battle, VehicleController vehicle, NetView view, bool isReconnecting)
    {
        if (isReconnecting) GameStats.Instance.GetPlayerStats(_playerId).Damage = RoomVehicle.DamageDone;
        UserSettings.Instance.RoomName = GameConfig.JoinedRoomName ?? "";
        battle.PlayerControls.Setup(vehicle);
        GameGuiManager.Instance?.gameHudController.fireBtnCtr.SetupFireButtons();
        if (isReconnecting) RestoreAfterReconnect(battle, vehicle, view);
    }

    public void Setup(bool isMine)
    {
        tankController?.Setup(isMine);
        if (isMine) MyNetworkView = _view;
        Node.Name += NetId.ToString(CultureInfo.InvariantCulture);
    }

    private static void Equip(VehicleController vehicle, TankNetDto record, bool isMine, bool isAI) => vehicle.SetupSettings(
        record.TankId, record.WeaponId, isMine,
        record.CurrentTankSettings, record.CurrentWeaponSettings, record.CurrentRocketSettings, isAI);

    /// <summary>
    /// Reads the data that a vehicle's owner has sent. The player and the vehicle's model are taken from the starting list instead.
    /// </summary>
    internal static TankNetDto? ReadRecord(NetView view)
    {
        if ((Deserialize(view) ?? CreateRecord(view)) is not { } record) return null;
        if (view.CreationData is [_, { Int: var playerId }, { Int: var hitPoints }])
        {
            record.PlayerId = playerId;
            var validHitPoints = Math.Clamp(hitPoints, 1, TankSettings.HitPointsLimit);
            record.CurrentTankSettings = record.CurrentTankSettings with { shieldHP = validHitPoints };
        }
        if (GameConfig.startingList?.Find(record.PlayerId) is { } player) record.ApplyPlayerData(player);
        return record;
    }

    private static TankNetDto? Deserialize(NetView view)
    {
        try
        {
            return TankNetDto.Deserialize(view.CreationData is [var bytes, ..] ? bytes.Bytes : []);
        }
        catch (Exception problem) when (problem is IOException or FormatException)
        {
            Log.Error($"{view} has an unreadable record: {problem.Message}");
            return null;
        }
    }

    /// <summary>
    /// Creates the data for a vehicle whose own data can't be read. The vehicle exists in the room, so it has to exist on this client too.
    /// Otherwise, this player couldn't hit it, and the battle wouldn't end.
    /// </summary>
    private static TankNetDto? CreateRecord(NetView view)
    {
        if (view.CreationData is not [_, { Int: var playerId }, ..] || GameConfig.startingList?.Find(playerId) is not { } player)
            return null;
        var record = new TankNetDto { PlayerId = playerId, TankId = player.TankId, WeaponId = player.WeaponId };
        VehicleEquipment.EquipBot(record, GameConfig.startingList?[playerId] ?? "");
        return record;
    }

    private static void RestoreAfterReconnect(GameManager battle, VehicleController vehicle, NetView view)
    {
        if (!view.IsLocallyOwned) view.RequestOwnership();
        GameGuiManager.Instance?.ActivateChat();
        battle.Reconnection.Complete();
        if (!vehicle.IsDestroyed)
        {
            battle.PlayerControls.OnReconnected();
            return;
        }
        battle.PlayerControls.OnVehicleDestroyed(vehicle);
        GameGuiManager.Instance?.gameHudController.Chat.HideButtons();
        GameGuiManager.Instance?.ShowOnKillSPectate();
        battle.playerCamera?.Spectator.ShowWreck(vehicle);
    }

    /// <summary>
    /// Lets another client drive the bot if this one leaves. While a bot's host is disconnected, the room's master client drives it.
    /// </summary>
    private static void ShareOrReclaimBot(NetView view)
    {
        if (view.IsLocallyOwned) view.AllowTakeover();
        else view.RequestOwnership(); // after a reconnect, this client takes its bot back
    }

    /// <summary>
    /// Requests ownership of a vehicle without a driver, once, if this is the master client. The driver may have left just before the
    /// vehicle arrived on this client, or while this client was disconnected. The server only hands over bots that are still alive.
    /// </summary>
    private void TakeOverAbandonedVehicle(NetView view)
    {
        if (view.Owner != null || !GameNetwork.IsMaster) _ownershipRequestTime = Clock.Now + TakeOverDelaySeconds;
        else if (Clock.Now >= _ownershipRequestTime)
        {
            _ownershipRequestTime = double.PositiveInfinity;
            view.RequestOwnership();
        }
    }

    /// <summary>Called when this client has taken over the vehicle or handed it to another client.</summary>
    private void ChangeDriver(NetView view)
    {
        _isLocal = view.IsLocallyOwned;
        _updates?.ResetVelocity();
        ApplyRoomHitPoints();
        if (tankController is not { isMine: false, IsDestroyed: false } vehicle || vehicle.IsAI == _isLocal) return;
        if (ReadRecord(view) is not { } record) return;
        var (hitPoints, launcher) = (vehicle.CurrentHP, vehicle.Weapons.SecondaryWeapon);
        var rocketCount = launcher?.Capacity ?? 0;
        vehicle.aiController?.StopPlayer();
        Equip(vehicle, record, isMine: false, isAI: _isLocal);
        vehicle.CurrentHP = hitPoints;
        launcher?.Capacity = rocketCount;
        if (_isLocal && GameManager.Instance is { IsGameStarted: true }) vehicle.aiController?.StartPlayer();
    }

    /// <summary>
    /// Corrects the hit points of all vehicles when a bot gets a new driver. The previous driver may have applied hits by the bot that no
    /// longer count.
    /// </summary>
    private void ApplyRoomHitPoints()
    {
        foreach (var vehicle in Battle?.Vehicles.All ?? [])
        {
            var roomHitPoints = GameNetwork.GetVehicleProperties(vehicle.PlayerId).HitPoints ?? 0;
            if (roomHitPoints <= 0 || vehicle.IsDestroyed) continue;
            if (roomHitPoints < vehicle.CurrentHP || !_isLocal) vehicle.CurrentHP = roomHitPoints;
        }
    }

    /// <summary>Gives a player's own vehicle back to that player, and to nobody else.</summary>
    void IRoomListener.OnOwnershipRequested(NetView view, Player player)
    {
        if (view != _view || IsMine || !view.IsLocallyOwned) return;
        Log.Info($"{player} asks for {view}");
        if (_playerId != 0 && GameConfig.startingList?.GetPlayerId(player.Name) == _playerId) view.TransferOwnership(player);
    }
}
