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
        ["questions"] = static (own, number) => own.Victims[number % own.Victims.Length].RequestOwnership(),
        ["shots"] = static (own, _) =>
            own.Vehicle.Call("RPC_ShellIsFiredFromGunBarrel", own.Vehicle.Id, own.VictimPosition, 0, true),
        ["rockets"] = static (own, _) =>
            own.Vehicle.Call("RPC_RocketShellIsFiredFromGunBarrel", own.Vehicle.Id, own.VictimPosition, 0, 0, true),
        ["teleports"] = static (own, _) =>
            own.Vehicle.Call("RPC_Teleport", own.Vehicle.Id, own.VictimPosition, own.VictimPosition),
        ["hits"] = static (own, number) => own.Hit(own.Victims[number % own.Victims.Length], 0),
        ["nonsense"] = static (own, number) => own.Vehicle.Call($"nothing\n{number}", number),
        ["fires"] = static (own, number) => own.Client.Write(
            RoomKeys.ForVehicle(own.Number, RoomKeys.Burns),
            number % 2 == 0 ? RoomKeys.Yes : RoomKeys.No),
        ["harm"] = static (own, _) => own.Client.Write(new()
        {
            [RoomKeys.ForVehicle(own.Number, RoomKeys.Magma)] = 0,
            [RoomKeys.ForVehicle(own.Number, RoomKeys.Mine)] = 0,
        }),
        ["jumps"] = static (own, number) =>
            own.Stand(own.VictimPosition + new Vector3(number % 2 * 1e6f, 1, number % 3 * 300)),
        ["names"] = static (own, number) => own.Client.PlayerName = $"00000_{number}.%$%.Eve.%$%.x",
    };

    private readonly RoomBattle _world;
    private readonly TankMessage _state = new();
    private ILink? _link;
    private int _nextNumber = 1_000_000;

    /// <param name="isFirst">Whether this player creates the room, and so becomes its master client.</param>
    public HostilePlayer(RoomBattle world, bool isFirst = false)
    {
        _world = world;
        var record = Records.Join(Separator.Participant, "00031_900001", "Eve", "10101", "1010101", "0", "0");
        Client = world.Connect(record, link => _link = link);
        if (isFirst) Client.Create(Room);
        else
        {
            world.Until(static () => GameNetwork.Client.Room != null, atMost: 20);
            Client.Join(GameNetwork.GetJoinedRoomName());
        }
        world.Until(() => Client.Room is { Others.Count: > 0 }, atMost: 20);
    }

    public RoomClient Client { get; }

    /// <summary>The player's vehicle. Null until the player has entered the battle.</summary>
    public NetView Vehicle { get; private set; } = null!;
    public int Number { get; private set; }

    /// <summary>Whether the player is in the room. False if the server has removed them.</summary>
    public bool IsInRoom => Client.Room != null;

    public NetView[] Victims => [.. Client.Objects.Where(static made => !made.IsLocallyOwned)];
    private Vector3 VictimPosition => Victims[0].Position;

    private static RoomSettings Room => new()
    {
        MaxPlayers = GameNetwork.MaxGamePlayers,
        Properties =
        {
            [RoomKeys.Level] = (int)MatchMakingLevel.Novice,
            [RoomKeys.IsClosed] = 0,
            [RoomKeys.StartingList] = "",
            [RoomKeys.Map] = Array.IndexOf(AppConstant.SceneGames, App.Option("scene")),
        },
        LobbyKeys = [RoomKeys.Level, RoomKeys.IsClosed, RoomKeys.StartingList, RoomKeys.Map, RoomKeys.HasBots],
    };

    public int NewNumber() => _nextNumber++;

    /// <summary>Enters the battle like any other player, but doesn't create the bots that this client is expected to host.</summary>
    public void EnterBattle()
    {
        _world.Until(() => Client.Room![RoomKeys.StartingList].Text != "" && Client.Objects.Count > 0, atMost: 60);
        Number = Array.IndexOf(Client.Room![RoomKeys.StartingList].Text.Split('\n'), Client.PlayerName) + 1;
        Vehicle = CreateVehicle(Number, hitPoints: 690);
        _world.Until(IsEverybodyThere, atMost: 50);

        static bool IsEverybodyThere() =>
            RoomBattle.IsFighting() && RoomBattle.Battle.GetAllTankControllers().Count == RoomKeys.Players;
    }

    /// <summary>Creates a vehicle for the player with this ID, even if that player already has one.</summary>
    public NetView CreateVehicle(int number, int hitPoints)
    {
        var model = Victims[0];
        var place = model.Position + Vector3.UnitY;
        byte[] record = [1, 2, 3]; // games can't read this record, but add the vehicle anyway
        return Client.Instantiate(model.Path, place, Quaternion.Identity, record, number, hitPoints)!;
    }

    public void Hit(NetView target, int hitPoints) => Vehicle.Call(Wire.HitCall, Vehicle.Id, target.Id, hitPoints);

    /// <summary>Sends a position of the player's own vehicle to the other players.</summary>
    public void Stand(Vector3 place)
    {
        _state.Position = place;
        Send(message =>
        {
            message.Record(RecordKind.State);
            message.Int(Vehicle.Id);
            message.Int(NewNumber());
            message.Bytes(_state.Serialize(new(), new byte[TankMessage.MaxBytes], isWhole: true));
        });
    }

    /// <summary>Sends a remote call on behalf of another vehicle.</summary>
    public void CallAs(NetView other, string method, params Value[] arguments) => Send(message =>
    {
        message.Record(RecordKind.Call);
        message.Int(other.Id);
        message.Int(0);
        message.Text(method);
        message.Values(arguments);
    });

    private void Send(Action<WireWriter> write)
    {
        var message = new WireWriter();
        write(message);
        var isLoose = message.Length <= Wire.MaxUnreliableBytes && message.Written[0] == (byte)RecordKind.State;
        _link!.Send(0, message.Written, reliable: !isLoose);
    }
}
