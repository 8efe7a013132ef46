namespace Game.WorldModel;

/// <summary>A component that reacts when its item is put into a container, or when a cover around it opens or closes.</summary>
public interface ICovered
{
    /// <summary>Called when a cover around the item was opened or closed, or when the item has landed elsewhere.</summary>
    void OnCoversChanged();

    /// <summary>Called when the item has been put into a container.</summary>
    void OnPutIntoContainer(Container container) { }
}
