using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>
/// A malicious client that speaks the network protocol without running the game. It joins a battle, creates a vehicle and attacks the other
/// players' games.
/// </summary>
internal sealed class HostilePlayer
{
    /// <summary>
    /// Kinds of valid messages that could slow down the other players' games if sent in large numbers. Each action sends one message, whose
    /// content may depend on its number.
    /// </summary>
    public static readonly Dictionary<string, Action<HostilePlayer, int>> Attacks = new()
    {
        ["questions"] = static (attacker, messageNumber) => attacker.Victims[messageNumber % attacker.Victims.Length].RequestOwnership(),
        ["shots"] = static (attacker, _) =>
            attacker.Vehicle.CallOthers("RPC_ShellIsFiredFromGunBarrel", attacker.Vehicle.Id, attacker.VictimPosition, 0, true),
        ["rockets"] = static (attacker, _) =>
            attacker.Vehicle.CallOthers("RPC_RocketShellIsFiredFromGunBarrel", attacker.Vehicle.Id, attacker.VictimPosition, 0, 0, true),
        ["teleports"] = static (attacker, _) =>
            attacker.Vehicle.CallOthers("RPC_Teleport", attacker.Vehicle.Id, attacker.VictimPosition, attacker.VictimPosition),
        ["hits"] = static (attacker, messageNumber) => attacker.HitVehicle(attacker.Victims[messageNumber % attacker.Victims.Length], 0),
        ["nonsense"] = static (attacker, messageNumber) => attacker.Vehicle.CallOthers($"nothing\n{messageNumber}", messageNumber),
        ["fires"] = static (attacker, messageNumber) => attacker.Client.Write(
            RoomKeys.GetVehicleKey(attacker.PlayerNumber, RoomKeys.IsBurningKey),
            messageNumber % 2 == 0 ? RoomKeys.Yes : RoomKeys.No),
        ["harm"] = static (attacker, _) => attacker.Client.Write(new()
        {
            [RoomKeys.GetVehicleKey(attacker.PlayerNumber, RoomKeys.MagmaDamage)] = 0,
            [RoomKeys.GetVehicleKey(attacker.PlayerNumber, RoomKeys.MineDamage)] = 0,
        }),
        ["jumps"] = static (attacker, messageNumber) =>
            attacker.SendPosition(attacker.VictimPosition + new Vector3(messageNumber % 2 * 1e6f, 1, messageNumber % 3 * 300)),
        ["names"] = static (attacker, messageNumber) => attacker.Client.PlayerName = $"00000_{messageNumber}.%$%.Eve.%$%.x",
    };

    private readonly RoomBattle _world;
    private readonly TankMessage _vehicleState = new();
    private ILink? _link;
    private int _nextUniqueNumber = 1_000_000;

    /// <param name="isFirst">Whether this player creates the room, and so becomes its master client.</param>
    public HostilePlayer(RoomBattle world, bool isFirst = false)
    {
        _world = world;
        var playerRecord = Records.Join(Separator.Participant, "00031_900001", "Eve", "10101", "1010101", "0", "0");
        Client = world.Connect(playerRecord, link => _link = link);
        if (isFirst) Client.CreateRoom(NewRoomSettings);
        else
        {
            world.AdvanceUntil(static () => GameNetwork.Client.Room != null, maxSeconds: 20);
            Client.JoinRoom(GameNetwork.GetJoinedRoomName());
        }
        world.AdvanceUntil(() => Client.Room is { OtherPlayers.Count: > 0 }, maxSeconds: 20);
    }

    public RoomClient Client { get; }

    /// <summary>The player's vehicle. Null until the player has entered the battle.</summary>
    public NetView Vehicle { get; private set; } = null!;
    public int PlayerNumber { get; private set; }

    /// <summary>Whether the player is in the room. False if the server has removed them.</summary>
    public bool IsInRoom => Client.Room != null;

    public NetView[] Victims => [.. Client.Objects.Where(static view => !view.IsLocallyOwned)];
    private Vector3 VictimPosition => Victims[0].InitialPosition;

    private static RoomSettings NewRoomSettings => new()
    {
        MaxPlayers = GameNetwork.MaxGamePlayers,
        Properties =
        {
            [RoomKeys.Level] = (int)MatchMakingLevel.Novice,
            [RoomKeys.IsReservedKey] = 0,
            [RoomKeys.StartingList] = "",
            [RoomKeys.Map] = Array.IndexOf(AppConstant.SceneGames, App.GetOption("scene")),
        },
        LobbyKeys = [RoomKeys.Level, RoomKeys.IsReservedKey, RoomKeys.StartingList, RoomKeys.Map, RoomKeys.HasBotsKey],
    };

    public int GetUniqueNumber() => _nextUniqueNumber++;

    /// <summary>Enters the battle like any other player, but doesn't create the bots that this client is expected to host.</summary>
    public void EnterBattle()
    {
        _world.AdvanceUntil(() => Client.Room![RoomKeys.StartingList].Text != "" && Client.Objects.Count > 0, maxSeconds: 60);
        PlayerNumber = Array.IndexOf(Client.Room![RoomKeys.StartingList].Text.Split('\n'), Client.PlayerName) + 1;
        Vehicle = CreateVehicle(PlayerNumber, hitPoints: 690);
        _world.AdvanceUntil(HasAllVehicles, maxSeconds: 50);

        static bool HasAllVehicles() =>
            RoomBattle.IsFighting() && RoomBattle.Battle.Vehicles.All.Count == RoomKeys.MaxParticipants;
    }

    /// <summary>Creates a vehicle for the player with this ID, even if that player already has one.</summary>
    public NetView CreateVehicle(int playerId, int hitPoints)
    {
        var existingVehicle = Victims[0];
        var position = existingVehicle.InitialPosition + Vector3.UnitY;
        byte[] vehicleRecord = [1, 2, 3]; // an invalid record: the games can't read it, but add the vehicle anyway
        return Client.Instantiate(existingVehicle.TemplatePath, position, Quaternion.Identity, vehicleRecord, playerId, hitPoints)!;
    }

    public void HitVehicle(NetView target, int hitPoints) => Vehicle.CallOthers(Protocol.HitCall, Vehicle.Id, target.Id, hitPoints);

    /// <summary>Sends a position of the player's own vehicle to the other players.</summary>
    public void SendPosition(Vector3 position)
    {
        _vehicleState.Position = position;
        SendRawMessage(message =>
        {
            message.WriteKind(RecordKind.State);
            message.WriteInt(Vehicle.Id);
            message.WriteInt(GetUniqueNumber());
            message.WriteBytes(_vehicleState.Serialize(new(), new byte[TankMessage.MaxMessageBytes], includesAllFields: true));
        });
    }

    /// <summary>Sends a remote call on behalf of another vehicle.</summary>
    public void SendCallAs(NetView otherVehicle, string method, params Value[] arguments) => SendRawMessage(message =>
    {
        message.WriteKind(RecordKind.Call);
        message.WriteInt(otherVehicle.Id);
        message.WriteInt(0);
        message.WriteText(method);
        message.WriteValues(arguments);
    });

    private void SendRawMessage(Action<WireWriter> writeContent)
    {
        var message = new WireWriter();
        writeContent(message);
        var isUnreliable = message.Length <= Protocol.MaxUnreliableBytes && message.WrittenBytes[0] == (byte)RecordKind.State;
        _link!.Send(0, message.WrittenBytes, isReliable: !isUnreliable);
    }
}
