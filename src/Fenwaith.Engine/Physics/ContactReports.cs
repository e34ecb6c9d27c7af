namespace Fenwaith.Engine;

/// <summary>Notifies components of contacts between solid colliders, once in each physics step.</summary>
internal sealed class ContactReports
{
    private readonly record struct ActiveContact(Collider First, Collider Second, Vector3 Point, Vector3 Normal, bool IsFirst, long Step);

    // Colliders that rest on each other can lose contact briefly. A gap of up to this many steps doesn't count as a new contact.
    private const int RestingSteps = 3;
    private const int CleanUpSteps = 64;

    private readonly Dictionary<(int, int), ActiveContact> _contacts = [];
    private readonly List<(int, int)> _contactsInStep = [], _endedContacts = [];
    private long _step;

    public void BeginStep() => _step++;

    /// <summary>Records a contact. Each pair of colliders is only reported once in a step.</summary>
    /// <param name="normal">Direction from the second collider to the first.</param>
    public void Add(Collider first, Collider second, Vector3 point, Vector3 normal)
    {
        var key = (first.Id, second.Id);
        var isKnown = _contacts.TryGetValue(key, out var lastContact);
        if (isKnown && lastContact.Step == _step) return;
        var isFirst = !isKnown || _step - lastContact.Step > RestingSteps;
        _contacts[key] = new(first, second, point, normal, isFirst, _step);
        _contactsInStep.Add(key);
    }

    /// <summary>Runs the callbacks, which may create, disable and destroy anything.</summary>
    public void RunCallbacks()
    {
        foreach (var key in _contactsInStep)
        {
            var (first, second, point, normal, isFirst, _) = _contacts[key];
            Notify(new(first, second, point, normal, isFirst));
            Notify(new(second, first, point, -normal, isFirst));
        }
        _contactsInStep.Clear();
        if (_step % CleanUpSteps == 0) ForgetOldContacts();
    }

    private void ForgetOldContacts()
    {
        foreach (var (key, contact) in _contacts)
            if (_step - contact.Step > RestingSteps
                && !(contact.First.Solids.AreAsleep && contact.Second.Solids.AreAsleep))
                _endedContacts.Add(key);
        foreach (var key in _endedContacts) _contacts.Remove(key);
        _endedContacts.Clear();
    }

    /// <summary>Notifies the components of the collider's node and of its body's node.</summary>
    private static void Notify(in Contact contact)
    {
        var node = contact.OwnCollider.Node;
        var bodyNode = contact.OwnCollider.Owner?.Node;
        Notify(node, contact);
        if (bodyNode != null && bodyNode != node) Notify(bodyNode, contact);
    }

    private static void Notify(Node node, in Contact contact)
    {
        var components = node.Components;
        for (var i = 0; i < components.Count; i++)
        {
            var component = components[i];
            if ((component.OverriddenCallbacks & Callbacks.OnTouched) == 0 || !component.IsLive) continue;
            try { component.OnTouched(contact); }
            catch (Exception error) { Log.Exception(error, component); }
        }
    }
}
