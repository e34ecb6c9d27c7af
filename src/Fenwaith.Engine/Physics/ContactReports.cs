namespace Fenwaith.Engine;

/// <summary>Notifies components of contacts between solid colliders, once in each physics step.</summary>
internal sealed class ContactReports
{
    /// <summary>Resting colliders can lose contact briefly. A gap of so many steps doesn't end the contact.</summary>
    private const int MaxGapSteps = 3;

    private const int CleanUpSteps = 64; // between the clean-ups that forget pairs which have lost contact

    /// <summary>The last step in which two colliders, given by their ids, touched each other.</summary>
    private readonly Dictionary<(int FirstId, int SecondId), long> _lastContactSteps = [];
    private readonly List<Contact> _contactsInStep = [];
    private long _step;

    public void BeginStep() => _step++;

    /// <summary>Records a contact. Each pair of colliders is only reported once in a step.</summary>
    /// <param name="normal">Direction from the second collider to the first.</param>
    public void Add(Collider first, Collider second, Vector3 point, Vector3 normal)
    {
        var pair = (first.Id, second.Id);
        var isKnown = _lastContactSteps.TryGetValue(pair, out var lastStep);
        if (isKnown && lastStep == _step) return;
        _lastContactSteps[pair] = _step;
        var isNew = !isKnown || _step - lastStep > MaxGapSteps;
        _contactsInStep.Add(new(first, second, point, normal, IsFirst: isNew));
    }

    public void RunCallbacks()
    {
        foreach (var contact in _contactsInStep)
        {
            NotifyOwner(contact);
            NotifyOwner(new(contact.OtherCollider, contact.OwnCollider, contact.Point, -contact.Normal, contact.IsFirst));
        }
        _contactsInStep.Clear();
        if (_step % CleanUpSteps == 0) ForgetOldContacts();
    }

    private void ForgetOldContacts()
    {
        // Removing entries in the loop is allowed, unlike adding them.
        foreach (var (pair, lastStep) in _lastContactSteps)
            if (_step - lastStep > MaxGapSteps) _lastContactSteps.Remove(pair);
    }

    /// <summary>Notifies the components of the own collider's node and of its body's node.</summary>
    private static void NotifyOwner(in Contact contact)
    {
        var node = contact.OwnCollider.Node;
        var bodyNode = contact.OwnCollider.Owner?.Node;
        Notify(node, contact);
        if (bodyNode != null && bodyNode != node) Notify(bodyNode, contact);
    }

    private static void Notify(Node node, in Contact contact) =>
        node.CallComponents(Callbacks.OnTouched, contact, static (component, contact) => component.OnTouched(contact));
}
