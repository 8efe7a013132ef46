using Engine.Objects;
using Game.WorldModel.Formats;

namespace Game.WorldModel.Saving;

/// <summary>The id under which an object is saved and found again.</summary>
public sealed class Serialized : Component
{
    internal const int ID_LENGTH = 16;

    [Setup] private string id = "";

    public void EnsureID()
    {
        if (!HasID()) CreateID();
    }

    public void CreateID() => id = ID.GenerateAlphanumeric(ID_LENGTH);

    /// <summary>Replaces the id. Needed for copies of objects that already had one.</summary>
    public void ForceCreateID() => CreateID();

    public bool HasID() => !string.IsNullOrEmpty(id);

    public string GetID() => id;

    public RefData Serialize() => new() { id = id };

    /// <summary>Takes over the saved id. Without a record, the object keeps its own.</summary>
    public void Deserialize(RefData? data, RefDictionary? refDictionary)
    {
        if (data is null) return;
        id = data.id ?? "";
        refDictionary?.Register(id, this);
    }

    protected override void OnCreated() => EnsureID();
}
