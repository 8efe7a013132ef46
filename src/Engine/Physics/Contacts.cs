using Engine.Objects;

namespace Engine.Physics;

/// <summary>
/// Reports which colliders touch, if at least one of the two is a trigger and they don't belong to the same body. Only changed colliders
/// are examined, so objects at rest cost no time unless a component overrides <see cref="Component.OnContactStay"/>.
/// </summary>
internal static class Contacts
{
    private static readonly List<Collider> changed = [];
    private static readonly List<Contact> ended = [];
    private static readonly List<Contact> watched = []; // reported in each physics step
    private static readonly List<Contact> beginning = [];
    private static readonly Stack<Contact> unused = [];
    private static long currentSearch;

    /// <summary>Finds the present contacts, and reports those that ended, last and began.</summary>
    public static void Step()
    {
        for (var i = 0; i < changed.Count; i++) Examine(changed[i]);
        changed.Clear();
        NotifyExits();
        watched.RemoveAll(static contact =>
        {
            contact.IsWatched = !contact.IsOver;
            return contact.IsOver;
        });
        for (var i = 0; i < watched.Count; i++)
            if (watched[i] is { HasBegun: true, IsPresent: true } contact) Notify(contact, ContactPhase.Stay);
        for (var i = 0; i < beginning.Count; i++)
        {
            if (beginning[i] is not { HasBegun: false, IsPresent: true } contact) continue;
            contact.HasBegun = true;
            Notify(contact, ContactPhase.Enter);
        }
        beginning.Clear();
    }

    /// <summary>Marks a collider that was moved, enabled, disabled or changed.</summary>
    public static void MarkChanged(Collider collider)
    {
        if (collider.HasChanged) return;
        collider.HasChanged = true;
        changed.Add(collider);
    }

    /// <summary>Ends the contacts of a tree that is about to be destroyed.</summary>
    public static void End(SceneObject tree)
    {
        EndAll(tree);
        NotifyExits();
    }

    public static void End(Collider collider)
    {
        EndAllBut(collider, 0);
        NotifyExits();
    }

    private static void Examine(Collider collider)
    {
        collider.HasChanged = false;
        currentSearch++;
        if (collider.IsRunning)
        {
            foreach (var other in Space.Grids.Near(collider.Bounds, LayerMask.All, onlyTriggers: !collider.IsTrigger))
                if (CanTouch(collider, other) && collider.Touches(other)) Record(GetOrCreate(collider, other));
        }
        EndAllBut(collider, currentSearch);
    }

    private static void Record(Contact contact)
    {
        contact.LastSearch = currentSearch;
        if (!contact.HasBegun) beginning.Add(contact);
        if (contact.IsWatched || !IsWatching(contact.One) && !IsWatching(contact.Other)) return;
        contact.IsWatched = true;
        watched.Add(contact);
    }

    private static bool IsWatching(Collider collider) =>
        collider.Object.WatchesContacts || collider.Body is { Object.WatchesContacts: true };

    private static bool CanTouch(Collider one, Collider other)
    {
        if (!one.IsTrigger && !other.IsTrigger || one.Object == other.Object) return false;
        return one.Body is not { } body || body != other.Body;
    }

    /// <summary>Returns the contact of the two colliders, or creates it.</summary>
    private static Contact GetOrCreate(Collider one, Collider other)
    {
        var (searched, partner) = one.OwnContacts.Count <= other.OwnContacts.Count ? (one, other) : (other, one);
        foreach (var known in searched.OwnContacts)
            if (known.GetOther(searched) == partner) return known;
        var contact = unused.TryPop(out var reused) ? reused : new Contact();
        contact.Start(one, other);
        one.OwnContacts.Add(contact);
        other.OwnContacts.Add(contact);
        return contact;
    }

    private static void EndAll(SceneObject tree)
    {
        foreach (var component in tree.Components)
            if (component is Collider collider) EndAllBut(collider, 0);
        foreach (var child in tree.Children) EndAll(child);
    }

    /// <summary>Ends all contacts of a collider that the given search hasn't found.</summary>
    private static void EndAllBut(Collider collider, long search)
    {
        for (var i = collider.OwnContacts.Count - 1; i >= 0; i--)
        {
            var contact = collider.OwnContacts[i];
            if (contact.LastSearch == search) continue;
            contact.IsOver = true;
            collider.OwnContacts.RemoveAt(i);
            contact.GetOther(collider).OwnContacts.Remove(contact);
            ended.Add(contact);
        }
    }

    private static void NotifyExits()
    {
        for (var i = 0; i < ended.Count; i++)
        {
            if (ended[i].HasBegun) Notify(ended[i], ContactPhase.Exit);
            ended[i].Clear();
            unused.Push(ended[i]);
        }
        ended.Clear();
    }

    private static void Notify(Contact contact, ContactPhase phase)
    {
        Notify(contact.One, contact.Other, phase);
        Notify(contact.Other, contact.One, phase);
    }

    /// <summary>Reports to the components on the collider's object, and to those on the object of its body.</summary>
    private static void Notify(Collider touched, Collider other, ContactPhase phase)
    {
        touched.Object.NotifyContact(other, phase);
        if (touched.Body is { } body && body.Object != touched.Object) body.Object.NotifyContact(other, phase);
    }
}
