namespace Fenwaith.Net;

/// <summary>Keeps the players and properties of the client's room up to date.</summary>
internal sealed class RoomUpdates(Inbox inbox, Outbox outbox, NetViews views, Action<string> log)
{
    public event Action<Player>? PlayerJoined, PlayerLeft;
    public event Action<IReadOnlyDictionary<string, Value>>? PropertiesChanged;

    public void Write(Dictionary<string, Value> changes, Dictionary<string, Value> expectedValues)
    {
        if (views.Room == null)
        {
            log($"Can't write {string.Join(", ", changes.Keys)}: this client isn't in a room.");
            return;
        }
        var request = outbox.BeginRecord(RecordKind.Write);
        request.WriteProperties(changes);
        request.WriteProperties(expectedValues);
        outbox.Send(request);
    }

    public void AnnounceProperties(IReadOnlyDictionary<string, Value> changes) => PropertiesChanged?.Invoke(changes);

    public void HandlePlayerJoined(ref WireReader reader)
    {
        var player = new Player(reader.ReadInt(), reader.ReadText(), isLocal: false);
        if (!inbox.TryFinishRecord(reader)) return;
        if (views.Room is not { } room) return;
        room.AddPlayer(player);
        PlayerJoined?.Invoke(player);
    }

    public void HandlePlayerLeft(ref WireReader reader)
    {
        var playerId = reader.ReadInt();
        if (!inbox.TryFinishRecord(reader)) return;
        if (views.Room?.Find(playerId) is not { } player) return;
        views.Room.RemovePlayer(player);
        views.OnPlayerLeft(player);
        PlayerLeft?.Invoke(player);
    }

    public void HandleNameChanged(ref WireReader reader)
    {
        var playerId = reader.ReadInt();
        var name = reader.ReadText();
        if (!inbox.TryFinishRecord(reader)) return;
        if (views.Room?.Find(playerId) is { } player) player.Name = name;
    }

    public void HandleChanged(ref WireReader reader)
    {
        var changes = reader.ReadProperties();
        if (!inbox.TryFinishRecord(reader)) return;
        if (views.Room is not { } room) return;
        foreach (var (key, value) in changes) room.SetProperty(key, value);
        AnnounceProperties(changes);
    }
}
